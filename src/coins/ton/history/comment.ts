import { Cell } from '@ton/core'

const TEXT = 0

/** The text that came with coins, from the body of their message in Base64. */
export function decodeTonComment(body: string | null | undefined): string {
  if (!body) return ''
  try {
    const content = Cell.fromBase64(body).beginParse()
    return content.loadUint(32) === TEXT ? content.loadStringTail() : ''
  } catch {
    return '' // anything may stand there
  }
}
