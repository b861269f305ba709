import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import {
  hashLoginChallenge,
  type LoginChallenge,
  readLoginChallenge,
} from '#packages/wallet-sync/key-ring-protocol/login-challenge.ts'
import { toPubkeyCredentialJSON } from '#packages/wallet-sync/key-ring-protocol/pub-key-credential.ts'
import { sign } from '#packages/wallet-sync/key-ring-protocol/signatures.ts'
import { getMemberAttestation, toKeyPair } from '../store/member-credentials.ts'
import type { MemberCredentials } from '../store/member-credentials-schema.ts'
import type { AuthChallenge, ChallengeResponse } from './trustchain-api.ts'

/** Refuses a challenge that another service gave out: its answer would log a stranger in there. */
export function readChallengeFor(host: string, { tlv }: AuthChallenge): LoginChallenge {
  const challenge = readLoginChallenge(hexToBytes(tlv))
  if (challenge.host !== host) throw new Error(`The login is meant for "${challenge.host}"`)
  return challenge
}

export function signChallengeAsMember(
  host: string,
  challenge: AuthChallenge,
  memberCredentials: MemberCredentials,
  rootId: string | undefined,
): ChallengeResponse {
  const digest = hashLoginChallenge(readChallengeFor(host, challenge))
  const signature = bytesToHex(sign(digest, toKeyPair(memberCredentials)))
  const credential = toPubkeyCredentialJSON(memberCredentials.pubkey)
  const attestation = rootId && { attestation: bytesToHex(getMemberAttestation(rootId)) }
  return { challenge: challenge.json, signature: { credential, signature, ...attestation } }
}
