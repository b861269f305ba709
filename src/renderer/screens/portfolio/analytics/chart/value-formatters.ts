import { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'

/** For values in whole units, such as dollars. */
export function makeUnitValueFormatter(
  unit: Unit,
  locale: string,
  discreet = false,
): (value: number) => string {
  const format = makeSmallestUnitValueFormatter(unit, locale, discreet)
  return value => format(new BigNumber(value).shiftedBy(unit.magnitude).toNumber())
}

export function makeSmallestUnitValueFormatter(
  unit: Unit,
  locale: string,
  discreet = false,
): (value: number) => string {
  return value =>
    formatCurrencyUnit(unit, new BigNumber(value), { locale, discreet, showCode: true })
}
