import { secp256k1 } from '@noble/curves/secp256k1.js'
import { blake2b } from '@noble/hashes/blake2.js'
import { bytesToHex, concatBytes, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'

// An address is a public key in hexadecimal, behind a byte that names its curve.

const hash = (bytes: Uint8Array) => blake2b(bytes, { dkLen: 32 })

export function isValidCasperAddress(address: string): boolean {
  const isEd25519 = /^01[\da-f]{64}$/i.test(address)
  if (!isEd25519 && !(/^02[\da-f]{66}$/i.test(address) && isPoint(address.slice(2)))) return false
  const isMixed = /[a-f]/.test(address) && /[A-F]/.test(address)
  return !isMixed || address === withChecksum(address)
}

function isPoint(key: string): boolean {
  try {
    secp256k1.Point.fromHex(key.toLowerCase())
    return true
  } catch {
    return false
  }
}

/** Which letters are capitals depends on the key. */
function withChecksum(address: string): string {
  const key = address.toLowerCase().slice(2)
  const digest = hash(hexToBytes(key))
  let letters = 0
  const checked = key.replace(/[a-f]/g, letter => {
    const place = letters++
    const bit = ((digest[place >> 3] ?? 0) >> (place & 7)) & 1
    return bit ? letter.toUpperCase() : letter
  })
  return address.slice(0, 2) + checked
}

/** By which some records name an account. */
export function casperAccountHash(address: string): string {
  const curve = address.startsWith('01') ? 'ed25519' : 'secp256k1'
  const key = hexToBytes(address.slice(2).toLowerCase())
  return bytesToHex(hash(concatBytes(utf8ToBytes(curve), Uint8Array.of(0), key)))
}

/** The device has keys of one curve only. */
export const keyToAddress = (publicKey: string): string => `02${publicKey}`
