import type { KeyboardEvent } from 'react'

/** Deleting a blank between groups of digits deletes the digit behind it. */
export function stepOverBlank({ key, currentTarget: input }: KeyboardEvent<HTMLInputElement>) {
  const { value, selectionStart: caret, selectionEnd } = input
  if (caret === null || caret !== selectionEnd) return
  if (key === 'Backspace' && value[caret - 1] === ' ') input.setSelectionRange(caret - 1, caret - 1)
  if (key === 'Delete' && value[caret] === ' ') input.setSelectionRange(caret + 1, caret + 1)
}
