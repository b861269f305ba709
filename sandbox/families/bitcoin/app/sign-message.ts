import { sha256 } from '@noble/hashes/sha2.js'
import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { encodeVarint } from '#coins/bitcoin/bytes/varint.ts'
import type { BitcoinApp } from './bitcoin-app.ts'
import { type Signature, signDigest } from './sign-digest.ts'

export async function signMessage(
  { confirm, rules }: BitcoinApp,
  path: number[],
  message: Uint8Array,
): Promise<Signature> {
  await confirm('Sign message', [new TextDecoder().decode(message)])
  const prefix = utf8ToBytes(rules.codec.network.messagePrefix)
  const signed = concatBytes(prefix, encodeVarint(message.length), message)
  return signDigest(sha256(sha256(signed)), path)
}
