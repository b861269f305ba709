import type { KeyboardEvent } from 'react'

/** Digits as amount fields show them: "1 234 567". */
export const groupDigits = (digits: string): string => digits.replace(/\B(?=(\d{3})+$)/g, ' ')

/** Where the caret stays behind the same sign, however the groups around it move. */
export function findCaret(text: string, signsBefore: number): number {
  let caret = 0
  for (let left = signsBefore; left > 0 && caret < text.length; caret++)
    if (text[caret] !== ' ') left--
  return caret
}

/** Deleting a blank between groups deletes the digit behind it. */
export function stepOverBlank({ key, currentTarget: input }: KeyboardEvent<HTMLInputElement>) {
  const { value, selectionStart: caret, selectionEnd } = input
  if (caret === null || caret !== selectionEnd) return
  if (key === 'Backspace' && value[caret - 1] === ' ') input.setSelectionRange(caret - 1, caret - 1)
  if (key === 'Delete' && value[caret] === ' ') input.setSelectionRange(caret + 1, caret + 1)
}
