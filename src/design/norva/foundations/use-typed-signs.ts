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
 * For a field that writes every decimal point in the user's own way. It remembers which sign was
 * really typed, as long as the text stays the user's own.
 */
export function useTypedSigns({ decimalSign, decimals, shown }: Options) {
  const last = useRef<{ sign: string | undefined; text: string }>(undefined)

  return {
    /** Takes the thousands out of what stands in the field after a keystroke. */
    read(typed: TypedFigure): TypedFigure {
      const isKey = typed.text.length === shown.length + 1
      const before = typed.text[typed.caret - 1] ?? ''
      const typedSign = isKey && /[.,]/.test(before) ? before : undefined
      const lastSign = last.current?.text === shown ? last.current.sign : undefined
      last.current = { sign: typedSign ?? lastSign, text: '' }
      return readTypedSigns(typed, { typedSign, lastSign, decimalSign, decimals })
    },
    /** What the field shows for it. */
    keep(text: string) {
      if (last.current) last.current.text = text
    },
  }
}
