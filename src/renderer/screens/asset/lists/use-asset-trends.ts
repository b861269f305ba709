import { useMemo } from 'react'
import type { CountervaluesState } from '#core/countervalues/rates.ts'
import { useCountervaluesState } from '#core/countervalues/use-countervalues.tsx'
import type { Currency } from '#core/currencies/currency.ts'
import {
  getHeldChange,
  type MarketDayChanges,
  type PortfolioRange,
} from '#core/portfolio/portfolio.ts'
import { useMarketDayChanges } from '#renderer/screens/balance/price/use-market-day-changes.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { AssetEntry } from './asset-entry.ts'

/** By currency id, the change over the range as a fraction; null when it is unknown. */
export type AssetTrends = ReadonlyMap<string, number | null>

export function useAssetTrends(rows: readonly AssetEntry[], range: PortfolioRange): AssetTrends {
  const to = useAppSelector(counterValueCurrencySelector)
  const state = useCountervaluesState()
  const marketDayChanges = useMarketDayChanges()
  return useMemo(
    () =>
      new Map(
        rows.map(row => [
          row.currency.id,
          getAssetTrend(row, { range, to, state, marketDayChanges }),
        ]),
      ),
    [rows, range, to, state, marketDayChanges],
  )
}

type Basis = {
  range: PortfolioRange
  to: Currency
  state: CountervaluesState
  marketDayChanges?: MarketDayChanges | undefined
}

/** How the price has moved: what the user paid or received meanwhile does not count. */
export function getAssetTrend(
  { isPlaceholder, accounts, value }: AssetEntry,
  basis: Basis,
): number | null {
  if (isPlaceholder || accounts.length === 0) return null
  return value > 0 ? getHeldChange({ ...basis, accounts }).percentage : 0
}
