import { useRef, useState } from 'react'
import { listSupportedCryptoCurrencies } from '#core/coin-modules/supported-currencies.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { SearchInput } from '#design/norva/controls/search-input.tsx'

type Props = { selected: ReadonlySet<string>; onToggle(currencyId: string): void }

const SHOWN_NAMES = 3

/** Any number of the supported coins. */
export function CurrencyChoice({ selected, onToggle }: Props) {
  const { t } = useTranslation()
  const [search, setSearch] = useState('')
  const searchField = useRef<HTMLInputElement>(null)
  const text = search.toLowerCase()
  const currencies = listSupportedCryptoCurrencies()
  const found = currencies.filter(({ name, ticker }) =>
    [name, ticker].some(word => word.toLowerCase().includes(text)),
  )
  const names = currencies.filter(({ id }) => selected.has(id)).map(({ name }) => name)
  const areShown = names.length <= SHOWN_NAMES
  const count = t('settings.developer.mockAccounts.currencySelector.selectedCount', {
    count: names.length,
  })
  const placeholder = t('settings.developer.mockAccounts.currencySelector.placeholder')
  return (
    <details
      className="w-full rounded-sm bg-muted p-8"
      onToggle={event => event.currentTarget.open && searchField.current?.focus()}
    >
      <summary className="cursor-pointer">
        {areShown ? names.join(', ') || placeholder : count}
        {areShown && names.length > 0 && <span className="block body-4 text-muted">{count}</span>}
      </summary>
      <div className="flex flex-col gap-8 pt-8">
        <SearchInput
          ref={searchField}
          aria-label={t('settings.developer.mockAccounts.currencySelector.searchPlaceholder')}
          placeholder={t('settings.developer.mockAccounts.currencySelector.searchPlaceholder')}
          maxLength={50}
          value={search}
          onChange={event => setSearch(event.target.value)}
        />
        <div className="grid max-h-[240px] grid-cols-2 gap-4 overflow-y-auto">
          {found.map(({ id, name, ticker }) => (
            <label key={id} className="flex items-center gap-8">
              <input type="checkbox" checked={selected.has(id)} onChange={() => onToggle(id)} />
              {name} ({ticker})
            </label>
          ))}
          {found.length === 0 &&
            t('settings.developer.mockAccounts.currencySelector.noCurrenciesFound')}
        </div>
      </div>
    </details>
  )
}
