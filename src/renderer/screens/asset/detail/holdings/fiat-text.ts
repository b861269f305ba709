import type { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { formatCurrencyUnitFragment } from '#core/display/amount-text.ts'

export const fullPrecision = { showCode: true, disableRounding: true, showAllDigits: true }

/** For screen readers, which read "$ 1,234.50" better than the pieces on the page. */
export function formatFiatFullPrecision(unit: Unit, value: BigNumber, locale: string): string {
  const { integerPart, decimalSeparator, decimalPart, currencyText, currencyPosition } =
    formatCurrencyUnitFragment(unit, value, { locale, ...fullPrecision })
  const figure = decimalPart ? integerPart + decimalSeparator + decimalPart : integerPart
  if (!currencyText) return figure
  return currencyPosition === 'start' ? `${currencyText} ${figure}` : `${figure} ${currencyText}`
}
