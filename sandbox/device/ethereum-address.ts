import { secp256k1 } from '@noble/curves/secp256k1.js'
import { keccak_256 } from '@noble/hashes/sha3.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'

/** The checksummed address of a public key, without "0x". */
export function addressOf(publicKey: Uint8Array): string {
  const point = secp256k1.Point.fromBytes(publicKey).toBytes(false)
  const address = bytesToHex(keccak_256(point.slice(1)).slice(-20))
  const hash = bytesToHex(keccak_256(utf8ToBytes(address)))
  // A letter is upper case where the same digit of the address's hash is 8 or more.
  return [...address]
    .map((digit, at) => (Number.parseInt(hash[at] ?? '0', 16) >= 8 ? digit.toUpperCase() : digit))
    .join('')
}
