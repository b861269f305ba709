import { useEffect, useMemo, useState } from 'react'
import { usePaginatedTokens } from '#core/crypto-assets/use-paginated-tokens.ts'
import type { CryptoCurrency, TokenCurrency } from '#core/currencies/currency.ts'
import { toReadingError } from '#core/network/network-errors.ts'
import { SelectCurrency, type SelectCurrencyProps } from '#design/wallet/select/select-currency.tsx'
import { toCryptoAssetsStoreError } from '#renderer/shell/remote-config/tokens-data-source.ts'

type Props = Pick<
  SelectCurrencyProps<TokenCurrency>,
  'isOptionDisabled' | 'disabledTooltipText' | 'describe' | 'placeholder'
> & {
  inputId: string
  network: CryptoCurrency
  value: TokenCurrency | undefined
  onChange(token: TokenCurrency | null): void
}

/** Nobody reads on; everybody types. */
const SHOWN = 50

/** Chooses one of a network's tokens, of which there may be thousands. */
export function TokenSelector({ network, value, ...select }: Props) {
  const { data, loadNext, isLoading, error } = usePaginatedTokens({ networkFamily: network.family })
  const [text, setText] = useState('')
  const found = useMemo(() => findTokens(data?.tokens ?? [], network, text), [data, network, text])
  const nextPage = found.length < SHOWN ? loadNext : undefined
  // biome-ignore lint/correctness/useExhaustiveDependencies: a page may have nothing of what is looked for
  useEffect(() => void nextPage?.(), [nextPage, data])
  return (
    <SelectCurrency
      {...select}
      currencies={found}
      value={value ?? null}
      filterOption={null}
      onInputChange={setText}
      isLoading={isLoading || nextPage !== undefined}
      error={error && toReadingError(toCryptoAssetsStoreError(error))}
    />
  )
}

function findTokens(tokens: TokenCurrency[], network: CryptoCurrency, text: string) {
  const wanted = text.trim().toLowerCase()
  const isFound = ({ name, ticker, parentCurrencyId }: TokenCurrency) =>
    parentCurrencyId === network.id && `${name} ${ticker}`.toLowerCase().includes(wanted)
  return tokens.filter(isFound).slice(0, SHOWN)
}
