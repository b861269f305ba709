import { ed25519 } from '@noble/curves/ed25519.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { failure } from '../../service.ts'
import { hashOf } from '../../services/hash.ts'
import type { ConcordiumChain } from './chain.ts'
import { writeAddress } from './read-transaction.ts'

export type Credential = ReturnType<typeof makeCredential>
export type CredentialRequest = {
  v: 0
  value: {
    messageExpiry: number
    credential: {
      type: 'normal'
      contents: Omit<Credential, 'proofs'> & { proofs: string }
    }
  }
}

const fill = (name: string, length: number) =>
  Array.from({ length: Math.ceil(length / 32) }, (_, index) => hashOf(`${name} ${index}`))
    .join('')
    .slice(0, 2 * length)

/** Its proofs are only noise: nobody here has an identity to prove. */
export function makeCredential(publicKey: string, seed: string) {
  return {
    credentialPublicKeys: {
      keys: { 0: { schemeId: 'Ed25519', verifyKey: publicKey } },
      threshold: 1,
    },
    credId: fill(`${seed} id`, 48),
    ipIdentity: 2,
    revocationThreshold: 2,
    arData: Object.fromEntries(
      [1, 2, 3].map(id => [id, { encIdCredPubShare: fill(`${seed} share ${id}`, 96) }]),
    ),
    policy: { validTo: '203112', createdAt: '202701', revealedAttributes: {} },
    proofs: {
      sig: fill('sig', 96),
      commitments: fill('commitments', 700),
      challenge: fill('challenge', 32),
      proofIdCredPub: Object.fromEntries([1, 2, 3].map(id => [id, fill(`owner ${id}`, 96)])),
      proofIpSig: fill('provider', 400),
      proofRegId: fill('registration', 96),
      credCounterLessThanMaxAccounts: fill('counter', 600),
    },
  }
}

export const addressOfCredential = ({ credId }: Pick<Credential, 'credId'>): string =>
  writeAddress(sha256(hexToBytes(credId)))

const number = (value: number, size: number) => value.toString(16).padStart(2 * size, '0')

/** What the owner of the keys signs, in hexadecimal. */
function writeSigned(
  contents: CredentialRequest['value']['credential']['contents'],
  proofs: string,
) {
  const { credentialPublicKeys, credId, ipIdentity, revocationThreshold, arData, policy } = contents
  const month = (text: string) =>
    number(Number(text.slice(0, 4)), 2) + number(Number(text.slice(4)), 1)
  return [
    '01',
    `0000${credentialPublicKeys.keys[0].verifyKey}`,
    number(credentialPublicKeys.threshold, 1),
    credId,
    number(ipIdentity, 4),
    number(revocationThreshold, 1),
    number(Object.keys(arData).length, 2),
    ...Object.entries(arData).map(([id, share]) => number(Number(id), 4) + share.encIdCredPubShare),
    month(policy.validTo),
    month(policy.createdAt),
    '0000',
    proofs,
    '00',
  ].join('')
}

const LAST_PROOF = 600
const SIGNATURE = 2 + 64

/** The signature stands before the last proof. */
export function openAccount(chain: ConcordiumChain, { value }: CredentialRequest): string {
  const { contents } = value.credential
  const { proofs } = contents
  const at = proofs.length - 2 * (LAST_PROOF + SIGNATURE)
  const [before, signature, last] = [
    proofs.slice(0, at),
    proofs.slice(at + 4, at + 2 * SIGNATURE),
    proofs.slice(at + 2 * SIGNATURE),
  ]
  const signed = writeSigned(contents, before + last) + number(value.messageExpiry, 8)
  const key = contents.credentialPublicKeys.keys[0].verifyKey
  const isSigned = ed25519.verify(
    hexToBytes(signature),
    sha256(hexToBytes(signed)),
    hexToBytes(key),
  )
  if (!isSigned) throw failure(400, 'Incorrect signature of the credential')
  if (value.messageExpiry * 1000 < Date.now()) throw failure(400, 'The credential has expired')
  const address = addressOfCredential(contents)
  if (!chain.hasOpened(address)) chain.own(address, key)
  return bytesToHex(sha256(hexToBytes(signed)))
}
