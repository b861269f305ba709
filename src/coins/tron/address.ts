import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { createBase58check } from '@scure/base'

// An address is 0x41 and 20 bytes: people write it with a checksum, nodes in hexadecimal.

const base58check = createBase58check(sha256)
const HEX_ADDRESS = /^41[0-9a-f]{40}$/

export function isTronAddress(text: string): boolean {
  try {
    return HEX_ADDRESS.test(toHexAddress(text))
  } catch {
    return false
  }
}

export const addressBytes = (address: string): Uint8Array => base58check.decode(address)

export const toHexAddress = (address: string): string => bytesToHex(addressBytes(address))

/** Some answers have it in this form already. */
export const toTronAddress = (text: string): string =>
  HEX_ADDRESS.test(text) ? base58check.encode(hexToBytes(text)) : text
