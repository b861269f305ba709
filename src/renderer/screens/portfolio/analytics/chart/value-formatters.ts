import { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'

export function makeSmallestUnitValueFormatter(
  unit: Unit,
  locale: string,
  discreet = false,
): (value: number) => string {
  return value =>
    formatCurrencyUnit(unit, new BigNumber(value), { locale, discreet, showCode: true })
}
