import { secp256k1 } from '@noble/curves/secp256k1.js'
import { keccak_256 } from '@noble/hashes/sha3.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { getAddress, isAddress } from 'viem'

/** An address in one case has no checksum, and is a good one all the same: explorers write it so. */
export const isVechainAddress = (text: string): boolean => isAddress(text)

/** The form whose case is a checksum. What is no address stays as it is. */
export const toChecksumAddress = (text: string): string =>
  isAddress(text, { strict: false }) ? getAddress(text) : text

export function keyToAddress(publicKey: Uint8Array): string {
  const point = secp256k1.Point.fromBytes(publicKey).toBytes(false)
  return getAddress(`0x${bytesToHex(keccak_256(point.slice(1)).slice(-20))}`)
}
