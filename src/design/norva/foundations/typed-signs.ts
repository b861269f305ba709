export type TypedFigure = { text: string; caret: number }

type Signs = {
  /** With this keystroke. */
  typedSign: string | undefined
  /** Before it. The field shows it as the decimal point, whatever it was. */
  lastSign: string | undefined
  /** Of the user's own language. */
  decimalSign: string
  decimals: number
}

/**
 * The user's own decimal sign always means a fraction. The other one may group thousands, which shows
 * once three digits follow it: where there are fewer decimals, or where another sign comes after them.
 */
export function readTypedSigns(typed: TypedFigure, signs: Signs): TypedFigure {
  const { typedSign, lastSign, decimalSign, decimals } = signs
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
  return isForeign && decimals < 3 ? cut(typed, /[.,](?=\d{3}$)/) : typed
}

function cut({ text, caret }: TypedFigure, sign: RegExp): TypedFigure {
  const place = text.search(sign)
  if (place === -1) return { text, caret }
  return {
    text: text.slice(0, place) + text.slice(place + 1),
    caret: place < caret ? caret - 1 : caret,
  }
}
