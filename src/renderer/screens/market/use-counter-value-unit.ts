import type { Unit } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import {
  counterValueCurrencySelector,
  counterValueOptionsSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** The unit in which amounts in that money are written; that of the settings when it is unknown. */
export function useCounterValueUnit(ticker?: string): Unit {
  const usual = useAppSelector(counterValueCurrencySelector)
  const options = useAppSelector(counterValueOptionsSelector)
  const wanted = ticker?.toUpperCase()
  const currency =
    wanted &&
    (options.find(({ currency }) => currency.ticker === wanted)?.currency ??
      findFiatCurrency(wanted))
  return (currency || usual).units[0]
}
