import { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { parseCurrencyUnit } from '#core/display/amount-text.ts'
import { getDecimalSeparator } from '#core/display/number-text.ts'
import { findCaret, groupDigits } from '../../norva/foundations/grouped-digits.ts'

/**
 * The text of an amount field, such as "12 345.6". Blanks group its digits in every language: a
 * comma and a dot may then both be typed for the decimal point, and none is ever taken for the other.
 */
export type TypedAmount = { text: string; caret: number; amount: BigNumber }

const TYPED = /^\d{0,80}(\.\d*)?$/
const PLAIN = /^\d*[.,]?\d*$/
/** As spreadsheets and programs write it. */
const WITH_EXPONENT = /^\d+(?:[.,]\d+)?e[+-]?\d{1,2}$/i
/** Decimals, or thousands: "150,000" is all of it in yen, and in XRP nobody knows. */
const ONE_GROUP = /^[1-9]\d{0,2}([.,])\d{3}$/
/** Complete groups, as in "1,234,567", "1'234.50" or "12,34,567.89", and perhaps decimals. */
const GROUPED = /^\d{1,3}([ \u00a0\u202f'’.,])(?:\d{2,3}\1)*\d{3}(?:(?!\1)[.,]\d*)?$/

/** An amount in the smallest unit, to its last digit. */
export function writeAmount(amount: BigNumber, unit: Unit, locale: string): string {
  return amount.isFinite() ? group(amount.shiftedBy(-unit.magnitude).toFixed(), locale) : ''
}

/** What stands in the field after a keystroke; nothing when that is no amount in this unit. */
export function typeAmount(
  typed: string,
  caret: number,
  unit: Unit,
  locale: string,
): TypedAmount | undefined {
  const figure = toPlainDigits(typed).replace(/\s/g, '').replaceAll(',', '.')
  const [, decimals = ''] = figure.split('.')
  if (!TYPED.test(figure) || decimals.length > unit.magnitude) return undefined
  const text = group(figure, locale)
  return {
    text,
    caret: findCaret(text, typed.slice(0, caret).replace(/\s/g, '').length),
    amount: parseCurrencyUnit(unit, figure),
  }
}

/** The figure in a text from elsewhere, such as "1,234.56 ETH"; nothing when it could be another. */
export function readPastedFigure(
  pasted: string,
  unit: FigureUnit,
  locale: string,
): string | undefined {
  const text = withoutCode(toPlainDigits(pasted).trim(), unit.code)
  const figure = readFigure(text, unit, locale)
  if (!figure || !TYPED.test(figure)) return undefined
  const [integer = '', decimals = ''] = figure.split('.')
  const kept = decimals.slice(0, unit.magnitude)
  return kept ? `${integer}.${kept}` : integer
}

/** What an amount is counted in. */
export type FigureUnit = Pick<Unit, 'code' | 'magnitude'>

function readFigure(text: string, { magnitude }: FigureUnit, locale: string): string | undefined {
  if (WITH_EXPONENT.test(text)) return new BigNumber(text.replace(',', '.')).toFixed()
  const separator = ONE_GROUP.exec(text)?.[1]
  const hasDecimals = magnitude >= 3
  // The user's own language decides between decimals and thousands. The unit has to allow the same.
  const isPoint = separator === getDecimalSeparator(locale)
  if (separator && isPoint !== hasDecimals) return undefined
  // It groups digits in half of Europe, but calculators write it for the point there, too.
  if (separator === '.' && !hasDecimals) return undefined
  const grouping =
    (!hasDecimals && separator) || (PLAIN.test(text) ? undefined : GROUPED.exec(text)?.[1])
  return (grouping ? text.replaceAll(grouping, '') : text).replace(',', '.')
}

function group(figure: string, locale: string): string {
  const [integer = '', decimals] = figure.split('.')
  const groups = groupDigits(integer)
  return decimals === undefined ? groups : groups + getDecimalSeparator(locale) + decimals
}

function withoutCode(text: string, code: string): string {
  if (text.startsWith(code)) return text.slice(code.length).trim()
  return text.endsWith(code) ? text.slice(0, -code.length).trim() : text
}

/** Keyboards for Chinese and Japanese write digits as wide as a sign. */
const toPlainDigits = (text: string) =>
  text.replace(/[０-９．，]/g, wide => String.fromCharCode(wide.charCodeAt(0) - 0xfee0))
