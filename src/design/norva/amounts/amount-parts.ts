import type { AmountFragment } from '#core/display/amount-text.ts'

/** The pieces of a written amount, in the order in which they are read. */
export type AmountPart = { kind: 'prefix' | 'integer' | 'decimals' | 'suffix'; text: string }

const MASK = '***'
const NO_BREAK_SPACE = '\u00a0'
/** A blank only groups when three digits follow it: "5 1INCH" is five of something. */
const FIGURE = /\d+(?:[.,'’]\d+|\s\d{3}(?!\d))*/

/** Splits what a formatter gives; a plain text such as "$1,234.50" has its currency cut off. */
export function splitAmount(amount: string | AmountFragment): AmountPart[] {
  const parts = typeof amount === 'string' ? splitText(amount) : splitFragment(amount)
  return parts.filter(({ text }) => text !== '')
}

/** Keeps the currency and hides the figure. */
export const maskAmount = (parts: AmountPart[]): AmountPart[] =>
  parts
    .filter(({ kind }) => kind !== 'decimals')
    .map(part => (part.kind === 'integer' ? { ...part, text: MASK } : part))

function splitText(text: string): AmountPart[] {
  const found = FIGURE.exec(text)
  if (!found) return [{ kind: 'prefix', text }]
  const [figure] = found
  return [
    { kind: 'prefix', text: text.slice(0, found.index) },
    { kind: 'integer', text: figure },
    { kind: 'suffix', text: text.slice(found.index + figure.length) },
  ]
}

function splitFragment(amount: AmountFragment): AmountPart[] {
  const { integerPart, decimalSeparator, decimalPart, currencyText, currencyPosition } = amount
  const isFirst = currencyPosition === 'start'
  return [
    { kind: 'prefix', text: isFirst ? currencyText : '' },
    { kind: 'integer', text: integerPart },
    { kind: 'decimals', text: decimalPart && decimalSeparator + decimalPart },
    { kind: 'suffix', text: !isFirst && currencyText ? NO_BREAK_SPACE + currencyText : '' },
  ]
}
