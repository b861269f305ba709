import type { ReactElement } from 'react'

/** One paragraph for each line. */
export function multiline(text: string): ReactElement[] {
  // biome-ignore lint/suspicious/noArrayIndexKey: lines repeat, and never move
  return text.split(/\r?\n/).map((line, index) => <p key={index}>{line}</p>)
}
