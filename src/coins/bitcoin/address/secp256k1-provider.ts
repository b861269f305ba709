import { secp256k1 } from '@noble/curves/secp256k1.js'
import { bytesToHex } from '@noble/hashes/utils.js'

export type Secp256k1Provider = {
  /** P + t·G, compressed like the public key P. Rejects when either is invalid. */
  publicKeyTweakAdd(publicKey: Uint8Array, tweak: Uint8Array): Promise<Uint8Array>
}

const { Point } = secp256k1

let provider: Secp256k1Provider = {
  async publicKeyTweakAdd(publicKey, tweak) {
    const scalar = BigInt(`0x${bytesToHex(tweak)}`)
    // Nothing here is secret, so the multiplication may take less time for some numbers.
    return Point.fromBytes(publicKey).add(Point.BASE.multiplyUnsafe(scalar)).toBytes(true)
  },
}

export function getSecp256k1Provider(): Secp256k1Provider {
  return provider
}

/** Lets another thread do the work. */
export function setSecp256k1Provider(next: Secp256k1Provider): void {
  provider = next
}
