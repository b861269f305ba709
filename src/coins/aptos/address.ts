import { sha3_256 } from '@noble/hashes/sha3.js'
import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js'

const ED25519_SCHEME = 0

export function publicKeyToAddress(publicKey: string): string {
  const key = concatBytes(hexToBytes(publicKey), Uint8Array.of(ED25519_SCHEME))
  return `0x${bytesToHex(sha3_256(key))}`
}

/** Nodes leave out the zeros at the front, the indexer writes them. */
export function normalizeAptosAddress(address: string): string {
  return `0x${address.slice(2).padStart(64, '0')}`
}

export function isSameAddress(one: string, other: string): boolean {
  return normalizeAptosAddress(one).toLowerCase() === normalizeAptosAddress(other).toLowerCase()
}

/** In full only: to a short one, which may have lost its end, zeros would be added at the front. */
export const isValidAptosAddress = (text: string): boolean => /^0x[0-9a-fA-F]{64}$/.test(text)
