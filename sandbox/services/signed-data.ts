import { secp256k1 } from '@noble/curves/secp256k1.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import type { SignedData } from '#core/crypto-assets/crypto-assets-service.ts'
import { secp256k1Key } from '../device/test-keys.ts'

const { privateKey, node } = secp256k1Key([0])
const publicKey = node.publicKey ?? new Uint8Array()

export const SIGNATURE_LENGTH = 64

/** As the services sign everything that the sandbox's device shall believe. */
export function signData(data: string | Uint8Array): SignedData {
  const bytes = typeof data === 'string' ? utf8ToBytes(data) : data
  const signature = bytesToHex(secp256k1.sign(bytes, privateKey))
  return { data: bytesToHex(bytes), signatures: { prod: signature, test: signature } }
}

export function isSigned(data: Uint8Array, signature: Uint8Array): boolean {
  return signature.length === SIGNATURE_LENGTH && secp256k1.verify(signature, data, publicKey)
}
