import { bech32m } from '@scure/base'

const KEY_LENGTH = 32

/** An address is the key itself, and the same on both networks. */
export function isAleoAddress(text: string): boolean {
  const decoded = bech32m.decodeUnsafe(text)
  if (decoded?.prefix !== 'aleo' || text !== text.toLowerCase()) return false
  return bech32m.fromWordsUnsafe(decoded.words)?.length === KEY_LENGTH
}
