import { sha256 } from '@noble/hashes/sha2.js'
import { concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { createBase58check } from '@scure/base'
import { Client } from 'mina-signer'
import { secp256k1Key } from '../../device/test-keys.ts'
import { hashOf } from '../../services/hash.ts'

export const client = new Client({ network: 'mainnet' })

/** The chain's own form: the number's lowest byte comes first, and its two highest bits are 0. */
function toPrivateKey(bytes: Uint8Array): string {
  const key = Uint8Array.from(bytes)
  key[0] = (key[0] ?? 0) & 0x3f
  return createBase58check(sha256).encode(concatBytes(Uint8Array.of(0x5a, 1), key.reverse()))
}

export const privateKeyAt = (path: number[]): string => toPrivateKey(secp256k1Key(path).privateKey)

/** The address of somebody who is not on the device. */
export const addressOfSomebody = (name: string): string =>
  client.derivePublicKey(toPrivateKey(hexToBytes(hashOf(name))))

export const addressAt = (path: number[]): string => client.derivePublicKey(privateKeyAt(path))
