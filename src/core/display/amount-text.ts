import { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { formatInteger, getDecimalSeparator } from './number-text.ts'

export type AmountFormat = {
  locale?: string
  showCode?: boolean
  /** Puts a plus sign before gains too. */
  alwaysShowSign?: boolean
  /** Keeps every decimal of the unit. */
  disableRounding?: boolean
  /** Fills up with zeros to the decimals of the unit. */
  showAllDigits?: boolean
  useGrouping?: boolean
  /** Masks the figure. */
  discreet?: boolean
  /** Decimals beyond the smallest unit, for prices below it. */
  subMagnitude?: number
  /** Small amounts keep this many digits after their leading zeros. */
  dynamicSignificantDigits?: number
  /** Every amount keeps this many decimals. */
  staticSignificantDigits?: number
}

export type AmountFragment = {
  integerPart: string
  decimalSeparator: string
  decimalPart: string
  currencyText: string
  currencyPosition: 'start' | 'end'
}

const MASK = '***'
/** Numbers with a longer exponent are too long to write out. */
const FIGURE = /^[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d{1,2})?$/i
const NO_BREAK_SPACE = '\u00a0'

/** Writes an amount, given in the smallest unit, in another unit: "1,234.5 ETH". */
export function formatCurrencyUnit(
  unit: Unit,
  amount: BigNumber,
  format: AmountFormat = {},
): string {
  const { integerPart, decimalSeparator, decimalPart, currencyText, currencyPosition } =
    formatCurrencyUnitFragment(unit, amount, format)
  const figure = integerPart + decimalSeparator + decimalPart
  if (!currencyText || !figure) return figure
  return currencyPosition === 'start'
    ? currencyText + figure
    : figure + NO_BREAK_SPACE + currencyText
}

/** All of it, with the code of its currency: what the user agrees to, and what logs tell. */
export const formatExactAmount = (unit: Unit, amount: BigNumber): string =>
  formatCurrencyUnit(unit, amount, { showCode: true, disableRounding: true })

/** The pieces of the same text, for those that draw them in different sizes. */
export function formatCurrencyUnitFragment(
  unit: Unit,
  amount: BigNumber,
  format: AmountFormat = {},
): AmountFragment {
  const currencyPosition = unit.prefixCode ? 'start' : 'end'
  const code = format.showCode ? unit.code : ''
  const empty = { integerPart: '', decimalSeparator: '', decimalPart: '' }
  if (!amount.isFinite()) return { ...empty, currencyText: code, currencyPosition }

  const [integer = '0', decimals = ''] = writeDigits(unit, amount, format)
  const isZero = /^0*$/.test(integer + decimals)
  const sign = isZero ? '' : amount.isNegative() ? '-' : format.alwaysShowSign ? '+' : ''
  const signsCode = currencyPosition === 'start' && code !== ''
  const figure = format.discreet
    ? { ...empty, integerPart: MASK }
    : {
        integerPart: formatInteger(BigInt(integer), format),
        decimalSeparator: decimals && getDecimalSeparator(format.locale),
        decimalPart: decimals,
      }
  return {
    ...figure,
    integerPart: signsCode ? figure.integerPart : sign + figure.integerPart,
    currencyText: signsCode ? sign + code : code,
    currencyPosition,
  }
}

/** For the ticks of a chart: "0", "0.25", "1.2K". */
export function formatShortAmount(unit: Unit, amount: BigNumber, locale = 'en'): string {
  if (amount.isZero()) return '0'
  const value = amount.shiftedBy(-unit.magnitude)
  if (value.abs().lt(1)) return formatCurrencyUnit(unit, amount, { locale })
  const format = new Intl.NumberFormat(locale, { notation: 'compact', maximumFractionDigits: 1 })
  return format.format(value.toNumber())
}

/** Reads what a person typed into the smallest unit. A comma counts as a dot, what is no number as 0. */
export function parseCurrencyUnit(unit: Unit, text: string): BigNumber {
  const figure = text.trim().replaceAll(',', '.')
  if (!FIGURE.test(figure)) return new BigNumber(0)
  return new BigNumber(figure).shiftedBy(unit.magnitude).integerValue(BigNumber.ROUND_DOWN)
}

function writeDigits(unit: Unit, amount: BigNumber, format: AmountFormat): string[] {
  const value = amount.shiftedBy(-unit.magnitude).abs()
  const places = countDecimals(unit, value, format)
  // Nobody has more than they have: a shortened amount is cut. A converted one is rounded.
  const isShortened = places < unit.magnitude
  const digits = value.toFixed(places, isShortened ? BigNumber.ROUND_DOWN : BigNumber.ROUND_HALF_UP)
  const [integer = '', decimals = ''] = digits.split('.')
  const shownZeros = (format.showAllDigits ?? unit.showAllDigits) ? unit.magnitude : 0
  return [integer, decimals.replace(/0+$/, '').padEnd(shownZeros, '0')]
}

function countDecimals(unit: Unit, value: BigNumber, format: AmountFormat): number {
  const {
    disableRounding,
    subMagnitude = 0,
    dynamicSignificantDigits = 6,
    staticSignificantDigits = 6,
  } = format
  const most = unit.magnitude + subMagnitude
  if (disableRounding || value.isZero()) return most
  const integerDigits = (value.e ?? 0) + 1
  const wanted = Math.max(staticSignificantDigits, dynamicSignificantDigits - integerDigits)
  return Math.min(most, wanted)
}
