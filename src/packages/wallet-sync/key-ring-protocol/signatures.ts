import { secp256k1 } from '@noble/curves/secp256k1.js'
import type { CommandBlock } from './command-block.ts'
import { hashCommandBlock } from './command-block.ts'

/** `publicKey` has 33 bytes, `privateKey` 32. */
export type KeyPair = { publicKey: Uint8Array; privateKey: Uint8Array }

export function randomKeypair(): KeyPair {
  const { publicKey, secretKey } = secp256k1.keygen()
  return { publicKey, privateKey: secretKey }
}

/** r and s. There are two valid s for each signature; only the low one is written and accepted. */
export function sign(digest: Uint8Array, { privateKey }: KeyPair): Uint8Array {
  return secp256k1.sign(digest, privateKey, { prehash: false, lowS: true })
}

export function isSignedBy(digest: Uint8Array, signature: Uint8Array, publicKey: Uint8Array) {
  try {
    return secp256k1.verify(signature, digest, publicKey, { prehash: false, lowS: true })
  } catch {
    return false // no signature, or no key
  }
}

/** Blocks never change, and a stream is read after each step. */
const validBlocks = new WeakSet<CommandBlock>()

export function isSignatureValid(block: CommandBlock): boolean {
  if (validBlocks.has(block)) return true
  const isValid = isSignedBy(hashCommandBlock(block), block.signature, block.issuer)
  if (isValid) validBlocks.add(block)
  return isValid
}
