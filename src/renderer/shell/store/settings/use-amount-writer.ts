import { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { type AmountFormat, formatCurrencyUnit } from '#core/display/amount-text.ts'
import { useAppSelector } from '../use-store.ts'
import { discreetModeSelector, localeSelector } from './settings-selectors.ts'

/** Writes amounts, given in the smallest unit, as the user's settings want them. */
export function useAmountWriter(format?: Omit<AmountFormat, 'locale' | 'discreet'>) {
  const locale = useAppSelector(localeSelector)
  const discreet = useAppSelector(discreetModeSelector)
  return (unit: Unit, amount: BigNumber | number) =>
    formatCurrencyUnit(unit, new BigNumber(amount), { showCode: true, ...format, locale, discreet })
}
