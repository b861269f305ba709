import { hexToBytes } from '@noble/hashes/utils.js'

/** In bytes: version, group, branch, lock time and last block. The parts that differ come later. */
const HEADER_SIZE = 20
const FIRST_VERSION = 5
/** Marks the versions of today. */
const OVERWINTERED = 0x80000000

/** The last block that can take a signed transaction. Nothing where it names none. */
export function readExpiryHeight(signed: string): number | undefined {
  const header = hexToBytes(signed.slice(0, 2 * HEADER_SIZE))
  if (header.length < HEADER_SIZE) return undefined
  const view = new DataView(header.buffer)
  const hasHeader = view.getUint32(0, true) >= OVERWINTERED + FIRST_VERSION
  return (hasHeader && view.getUint32(HEADER_SIZE - 4, true)) || undefined
}
