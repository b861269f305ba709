export type TypedFigure = { text: string; caret: number }

type Signs = {
  /** With this keystroke, if any. */
  typedSign: string
  /** Those before it, behind which the text still has a decimal point. */
  signs: string
  /** Of the user's own language. The field shows it, whichever was typed. */
  decimalSign: string
  decimals: number
}

/**
 * The user's own decimal sign always means a fraction. The other one may group thousands, which shows
 * once three digits follow it: where there are fewer decimals, or where another sign comes after them.
 */
export function readTypedSigns(typed: TypedFigure, o: Signs): TypedFigure {
  const { typedSign, signs, decimalSign, decimals } = o
  const lastSign = signs.at(-1)
  const isForeign = lastSign !== undefined && lastSign !== decimalSign
  if (decimals === 0) {
    const text = typed.text.replace(decimalSign === ',' ? /\./g : /,/g, '')
    const caret = typed.caret - (typed.text.length - text.length)
    // Decimals that this currency has not: they never become a part of the amount before them.
    const point = text.indexOf(decimalSign)
    return { text: point === -1 ? text : text.slice(0, point + 1), caret }
  }
  if (typedSign && lastSign && (isForeign || typedSign !== lastSign))
    return cut(typed, /[.,](?=\d{3}[.,]$)/)
  // Nobody writes two decimal points.
  const isGrouping = isForeign && (decimals < 3 || signs.indexOf(lastSign) < signs.length - 1)
  return isGrouping ? cut(typed, /[.,](?=\d{3}$)/) : typed
}

function cut({ text, caret }: TypedFigure, sign: RegExp): TypedFigure {
  const place = text.search(sign)
  if (place === -1) return { text, caret }
  return {
    text: text.slice(0, place) + text.slice(place + 1),
    caret: place < caret ? caret - 1 : caret,
  }
}
