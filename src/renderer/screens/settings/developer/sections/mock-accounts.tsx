import { type ReactNode, useState } from 'react'
import { listSupportedCryptoCurrencies } from '#core/coin-modules/supported-currencies.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { APP_VERSION } from '#core/env/app-version.ts'
import { useStocksAssetsData } from '#core/market/use-asset-categories.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { TextInput } from '#design/norva/controls/text-input.tsx'
import type { AccountWithUserData } from '#renderer/shell/persistence/accounts/stored-account.ts'
import { SettingsSectionRow } from '../../rows/settings-section.tsx'
import { CurrencyChoice } from '../accounts/currency-choice.tsx'
import {
  groupStocks,
  makeChosenAccounts,
  makeEmptyAccount,
  makeRandomAccounts,
  makeStablecoinAccounts,
  makeTokenAccounts,
  stablecoinIds,
} from '../accounts/make-mock-accounts.ts'
import { useAccountReplacement } from '../accounts/use-account-replacement.tsx'
import { DeveloperExpandableSection } from '../developer-expandable-section.tsx'

const keys = 'settings.developer.mockAccounts'
const QUICK_COUNT = 10

export function Section() {
  const { t } = useTranslation()
  return <DeveloperExpandableSection title={t(`${keys}.title`)} Panel={GeneratorPanel} />
}

const GeneratorPanel = ({ expanded }: { expanded: boolean }) => {
  const { t } = useTranslation()
  return (
    <>
      {t(`${keys}.description`)}
      {expanded && <Generators />}
    </>
  )
}

function Generators() {
  const { t } = useTranslation()
  const { ask, isBusy, isSynced, view } = useAccountReplacement()
  const [selected, setSelected] = useState<ReadonlySet<string>>(new Set())
  const [tokenIds, setTokenIds] = useState('')
  const stocks = useStocksAssetsData({ product: 'zvk', version: APP_VERSION })
  const stockGroups = stocks.data ? groupStocks(stocks.data) : []
  const stockCount = stockGroups.flatMap(({ tokens }) => tokens).length

  const generator = (
    name: string,
    button: string,
    count: number,
    makeAccounts: () => Promise<AccountWithUserData[]>,
    children?: ReactNode,
  ) => (
    <SettingsSectionRow
      wide
      title={t(`${keys}.${name}.title`)}
      desc={
        <div className="flex flex-col gap-8">
          {t(`${keys}.${name}.desc`)}
          {children}
        </div>
      }
    >
      <ActionButton
        size="sm"
        appearance="accent"
        disabled={isSynced || isBusy || count === 0}
        onClick={() => ask({ makeAccounts })}
      >
        {t(`${keys}.buttons.${button}`, { count })}
      </ActionButton>
    </SettingsSectionRow>
  )

  function toggle(currencyId: string) {
    const next = new Set(selected)
    if (!next.delete(currencyId)) next.add(currencyId)
    setSelected(next)
  }

  return (
    <div className="flex flex-col">
      {view}
      {generator(
        'customGenerate',
        'generateAccounts',
        selected.size,
        () =>
          makeChosenAccounts(
            listSupportedCryptoCurrencies().filter(({ id }) => selected.has(id)),
            tokenIds,
          ),
        <>
          <CurrencyChoice selected={selected} onToggle={toggle} />
          <TextInput
            label={t(`${keys}.tokenIds.label`)}
            placeholder={t(`${keys}.tokenIds.placeholder`)}
            maxLength={200}
            value={tokenIds}
            onChange={event => setTokenIds(event.target.value)}
          />
        </>,
      )}
      {generator('quickGenerate', 'generateAccountsQuick', QUICK_COUNT, () =>
        makeRandomAccounts(QUICK_COUNT),
      )}
      {generator('emptyGenerate', 'generateEmptyAccount', 1, makeEmptyAccount)}
      {generator(
        'stablecoinGenerate',
        'generateStablecoinAccounts',
        stablecoinIds.length,
        makeStablecoinAccounts,
      )}
      {generator(
        'stocksGenerate',
        stocks.isLoading ? 'loadingStocks' : 'generateStockAccounts',
        stockCount,
        () => makeTokenAccounts(stockGroups),
      )}
    </div>
  )
}
