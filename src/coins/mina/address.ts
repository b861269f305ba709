import { sha256 } from '@noble/hashes/sha2.js'
import { concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { createBase58check } from '@scure/base'

const base58check = createBase58check(sha256)

/** The kind of text, and the versions of the account's and the key's form. */
const START = Uint8Array.of(0xcb, 1, 1)
const LENGTH = START.length + 33

export function isValidMinaAddress(address: string): boolean {
  try {
    const bytes = base58check.decode(address)
    return bytes.length === LENGTH && START.every((byte, index) => bytes[index] === byte)
  } catch {
    return false
  }
}

/** The key's last bit tells which half of the curve it is on; in the address it has a byte. */
export function keyToAddress(publicKey: string): string {
  const key = hexToBytes(publicKey)
  const last = key[31] ?? 0
  key[31] = last & 0x7f
  return base58check.encode(concatBytes(START, key, Uint8Array.of(last >> 7)))
}

export function addressToKey(address: string): Uint8Array {
  const key = base58check.decode(address).slice(START.length)
  const [last = 0, isOdd = 0] = key.slice(31)
  return concatBytes(key.slice(0, 31), Uint8Array.of(last | (isOdd << 7)))
}
