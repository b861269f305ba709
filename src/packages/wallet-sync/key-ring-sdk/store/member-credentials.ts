import { bytesToHex, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { type KeyPair, randomKeypair } from '#packages/wallet-sync/key-ring-protocol/signatures.ts'
import type { MemberCredentials } from './member-credentials-schema.ts'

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
