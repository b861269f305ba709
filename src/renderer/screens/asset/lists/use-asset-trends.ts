import { useMemo } from 'react'
import type { CountervaluesState } from '#core/countervalues/rates.ts'
import { useCountervaluesState } from '#core/countervalues/use-countervalues.tsx'
import type { Currency } from '#core/currencies/currency.ts'
import {
  adjustRangeChange,
  getAccountsRangeChange,
  getAccountsRangePortfolio,
  type PortfolioRange,
} from '#core/portfolio/portfolio.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { AssetEntry } from './asset-entry.ts'

/** By currency id, the change over the range as a fraction; null when it is unknown. */
export type AssetTrends = ReadonlyMap<string, number | null>

/** By currency id, what the market says of the day, in percentage points. */
export type MarketDayChanges = Readonly<Record<string, number>>

export function useAssetTrends(
  rows: readonly AssetEntry[],
  range: PortfolioRange,
  marketDayChanges?: MarketDayChanges,
): AssetTrends {
  const to = useAppSelector(counterValueCurrencySelector)
  const rates = useCountervaluesState()
  return useMemo(
    () =>
      new Map(
        rows.map(row => [
          row.currency.id,
          getAssetTrend(row, { range, to, rates, marketDay: marketDayChanges?.[row.currency.id] }),
        ]),
      ),
    [rows, range, to, rates, marketDayChanges],
  )
}

type Basis = {
  range: PortfolioRange
  to: Currency
  rates: CountervaluesState
  marketDay: number | undefined
}

export function getAssetTrend(
  { isPlaceholder, accounts, value }: AssetEntry,
  { range, to, rates, marketDay }: Basis,
): number | null {
  if (isPlaceholder || accounts.length === 0) return null
  if (value <= 0) return 0
  const { history, countervalueChange } = getAccountsRangePortfolio(accounts, range, rates, to)
  const [start, end] = [history.at(0), history.at(-1)]
  const { percentage } =
    start && end
      ? adjustRangeChange({
          range,
          countervalueChange,
          balanceAtRangeStart: start.value,
          balanceAtRangeEnd: end.value,
          currentCountervalue: end.countervalue ?? 0,
          marketDayChangePercentPoints: marketDay,
        })
      : countervalueChange
  return percentage ?? getAccountsRangeChange(accounts, range, rates, to).percentage
}
