import { sha512_256 } from '@noble/hashes/sha2.js'
import { concatBytes } from '@noble/hashes/utils.js'
import { base32nopad } from '@scure/base'

const KEY_LENGTH = 32

/** The key behind an address; nothing where the last letters do not fit the others. */
export function readAddress(text: string): Uint8Array | undefined {
  if (!/^[A-Z2-7]{58}$/.test(text)) return undefined
  try {
    const key = base32nopad.decode(text).slice(0, KEY_LENGTH)
    return writeAddress(key) === text ? key : undefined
  } catch {
    return undefined // The last letter has more bits than bytes can take.
  }
}

export function writeAddress(key: Uint8Array): string {
  if (key.length !== KEY_LENGTH)
    throw new Error(`A key of Algorand has 32 bytes, not ${key.length}`)
  return base32nopad.encode(concatBytes(key, sha512_256(key).slice(-4)))
}
