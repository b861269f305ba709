import type { AmountFragment } from '#core/display/amount-text.ts'

/** The pieces of a written amount, in the order in which they are read. */
export type AmountPart = { kind: 'currency' | 'integer' | 'decimals'; text: string }

const MASK = '***'
const NO_BREAK_SPACE = '\u00a0'

/** Splits what a formatter gives; a plain text such as "$1,234.50" has its currency cut off. */
export function splitAmount(amount: string | AmountFragment): AmountPart[] {
  const parts = typeof amount === 'string' ? splitText(amount) : splitFragment(amount)
  return parts.filter(({ text }) => text !== '')
}

/** Keeps the currency and hides the figure. */
export const maskAmount = (parts: AmountPart[]): AmountPart[] =>
  parts.flatMap(part => {
    if (part.kind === 'decimals') return []
    return [part.kind === 'integer' ? { ...part, text: MASK } : part]
  })

/** A blank only groups when three digits follow it: "5 1INCH" is five of something. */
const FIGURE = /\d+(?:[.,'’]\d+|\s\d{3}(?!\d))*/

function splitText(text: string): AmountPart[] {
  const [figure = ''] = FIGURE.exec(text) ?? []
  const start = figure ? text.indexOf(figure) : text.length
  return [
    { kind: 'currency', text: text.slice(0, start) },
    { kind: 'integer', text: figure },
    { kind: 'currency', text: text.slice(start + figure.length) },
  ]
}

function splitFragment(amount: AmountFragment): AmountPart[] {
  const { integerPart, decimalSeparator, decimalPart, currencyText, currencyPosition } = amount
  const figure: AmountPart[] = [
    { kind: 'integer', text: integerPart },
    { kind: 'decimals', text: decimalPart && decimalSeparator + decimalPart },
  ]
  if (currencyPosition === 'start') return [{ kind: 'currency', text: currencyText }, ...figure]
  return [...figure, { kind: 'currency', text: currencyText && NO_BREAK_SPACE + currencyText }]
}
