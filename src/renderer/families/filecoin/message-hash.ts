import { bytesToHex } from '@noble/hashes/utils.js'
import { base32nopad } from '@scure/base'

/** Version 1, of the chain's own content, by a hash of 32 bytes. */
const START = '0171a0e40220'

/** Explorers find a message by the hash in its name. What is no such name stays as it is. */
export function toMessageHash(name: string): string {
  if (!/^b[a-z2-7]+$/.test(name)) return name
  try {
    const hex = bytesToHex(base32nopad.decode(name.slice(1).toUpperCase()))
    const hash = hex.slice(START.length)
    return hex.startsWith(START) && hash.length === 64 ? `0x${hash}` : name
  } catch {
    return name
  }
}
