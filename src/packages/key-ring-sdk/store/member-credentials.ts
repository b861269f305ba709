import { bytesToHex, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { z } from 'zod'
import { type KeyPair, randomKeypair } from '#packages/key-ring-protocol/signatures.ts'

export const memberCredentialsSchema = z.strictObject({
  pubkey: z.string().regex(/^[0-9a-f]{66}$/),
  privatekey: z.string().regex(/^[0-9a-f]{64}$/),
})

/** The key pair by which the members of a key ring know this installation. */
export type MemberCredentials = z.infer<typeof memberCredentialsSchema>

export function createMemberCredentials(): MemberCredentials {
  const { publicKey, privateKey } = randomKeypair()
  return { pubkey: bytesToHex(publicKey), privatekey: bytesToHex(privateKey) }
}

export function toKeyPair({ pubkey, privatekey }: MemberCredentials): KeyPair {
  return { publicKey: hexToBytes(pubkey), privateKey: hexToBytes(privatekey) }
}

/** Says to the service of which key ring the signer is a member. */
export function getMemberAttestation(rootId: string): Uint8Array {
  const text = utf8ToBytes(rootId)
  return Uint8Array.of(2, text.length, ...text)
}
