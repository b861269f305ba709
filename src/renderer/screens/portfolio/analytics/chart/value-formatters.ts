import { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'

type Formatter = (value: number) => string

/** For values in whole units, such as prices of the market. */
export function makeUnitValueFormatter(unit: Unit, locale: string, discreet = false): Formatter {
  const format = makeSmallestUnitValueFormatter(unit, locale, discreet)
  return value => format(value * 10 ** unit.magnitude)
}

export function makeSmallestUnitValueFormatter(
  unit: Unit,
  locale: string,
  discreet = false,
): Formatter {
  return value =>
    formatCurrencyUnit(unit, new BigNumber(value), { locale, discreet, showCode: true })
}
