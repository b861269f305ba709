import { secp256k1 } from '@noble/curves/secp256k1.js'
import { secp256k1Key } from '../../../device/test-keys.ts'

export type Signature = {
  /** Which of the keys that fit the signature is the signer's. */
  recovery: number
  /** `r` and `s`, 32 bytes each. */
  compact: Uint8Array
  der: Uint8Array
}

/** How the older protocol gives signatures: the first byte, always 0x30, also has the recovery. */
export function encodeRecoverable({ recovery, der }: Signature): Uint8Array {
  const [mark = 0, ...rest] = der
  return Uint8Array.of(mark + recovery, ...rest)
}

export function signDigest(digest: Uint8Array, path: number[]): Signature {
  const { privateKey } = secp256k1Key(path)
  const recovered = secp256k1.sign(digest, privateKey, { prehash: false, format: 'recovered' })
  const signature = secp256k1.Signature.fromBytes(recovered, 'recovered')
  return {
    recovery: signature.recovery ?? 0,
    compact: signature.toBytes('compact'),
    der: signature.toBytes('der'),
  }
}
