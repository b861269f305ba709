import { useRef } from 'react'
import { readTypedSigns, type TypedFigure } from './typed-signs.ts'

type Options = {
  /** The sign before decimals in the user's own language. */
  decimalSign: string
  decimals: number
  /** What the field shows now. */
  shown: string
}

/**
 * For a field that writes every decimal point in the user's own way. It remembers which signs were
 * really typed, for as long as the text is what was typed.
 */
export function useTypedSigns({ decimalSign, decimals, shown }: Options) {
  const last = useRef({ signs: '', text: '' })

  /** `format` makes of the figure what the field shows. */
  return (typed: TypedFigure, format: (figure: TypedFigure) => string): void => {
    const isKey = typed.text.length === shown.length + 1
    const before = typed.text[typed.caret - 1] ?? ''
    const typedSign = isKey && /[.,]/.test(before) ? before : ''
    const signs = last.current.text === shown ? last.current.signs : ''
    const text = format(readTypedSigns(typed, { typedSign, signs, decimalSign, decimals }))
    // A sign that the field did not take was none.
    const taken = text === shown ? signs : signs + typedSign
    last.current = { signs: text.includes(decimalSign) ? taken : '', text }
  }
}
