import { ed25519 } from '@noble/curves/ed25519.js'
import { blake2b } from '@noble/hashes/blake2.js'
import { hmac } from '@noble/hashes/hmac.js'
import { sha512 } from '@noble/hashes/sha2.js'
import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { uint32Bytes } from '#core/derivation/derivation-path.ts'
import type { CardanoPath } from './path.ts'

export type KeyCredential = {
  /** The hash of the public key, in hexadecimal. */
  key: string
  path: CardanoPath
}

/** The public key at a path below the account's: 32 bytes. */
export function derivePublicKey(
  xpub: string,
  { chain, index }: Pick<CardanoPath, 'chain' | 'index'>,
): Uint8Array {
  return deriveSoft(deriveSoft(hexToBytes(xpub), chain), index).slice(0, 32)
}

export function deriveCredential(xpub: string, path: CardanoPath): KeyCredential {
  return { key: hashKey(derivePublicKey(xpub, path)), path }
}

/** The key that all addresses of an account share. */
export function getStakeCredential(xpub: string, account: number): KeyCredential {
  return deriveCredential(xpub, { account, chain: 2, index: 0 })
}

export function hashKey(publicKey: Uint8Array): string {
  return bytesToHex(blake2b(publicKey, { dkLen: 28 }))
}

/** An extended key is 32 bytes of public key, then 32 of chain code. The levels are not hardened. */
function deriveSoft(extendedKey: Uint8Array, index: number): Uint8Array {
  const [key, chainCode] = [extendedKey.slice(0, 32), extendedKey.slice(32)]
  const number = uint32Bytes([index], true)
  const z = hmac(sha512, chainCode, concatBytes(Uint8Array.of(2), key, number))
  const factor = (BigInt(`0x${bytesToHex(z.slice(0, 28).reverse())}`) * 8n) % ed25519.Point.Fn.ORDER
  const point = ed25519.Point.fromBytes(key).add(ed25519.Point.BASE.multiply(factor))
  const rest = hmac(sha512, chainCode, concatBytes(Uint8Array.of(3), key, number))
  return concatBytes(point.toBytes(), rest.slice(32))
}
