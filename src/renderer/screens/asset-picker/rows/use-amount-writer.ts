import { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import {
  discreetModeSelector,
  localeSelector,
} from '../../../shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '../../../shell/store/use-store.ts'

/** Writes amounts, given in the smallest unit, as the user's settings want them. */
export function useAmountWriter() {
  const locale = useAppSelector(localeSelector)
  const discreet = useAppSelector(discreetModeSelector)
  return (unit: Unit, amount: BigNumber | number) =>
    formatCurrencyUnit(unit, new BigNumber(amount), { showCode: true, locale, discreet })
}
