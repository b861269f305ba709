import { bytesToHex, concatBytes, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { z } from 'zod'
import { exactNumber } from '#core/network/answer-fields.ts'
import { addressOfCredential } from '../address.ts'
import { ConcordiumForeignCredential } from '../errors.ts'
import { uint } from '../transaction/encode-transaction.ts'

// A credential opens an account. The identity app makes it, the device signs it.

const hex = z.string().regex(/^([0-9a-f]{2})+$/i)
const count = z.number().int().nonnegative()
const numbered = <Value extends z.ZodType>(value: Value) =>
  z.record(z.string().regex(/^\d{1,10}$/), value)

const unsignedCredentialSchema = z.object({
  credentialPublicKeys: z.object({
    keys: numbered(z.object({ schemeId: z.string(), verifyKey: hex })),
    threshold: count,
  }),
  credId: hex,
  ipIdentity: count,
  revocationThreshold: count,
  arData: numbered(z.object({ encIdCredPubShare: hex })),
  policy: z.object({
    validTo: z.string(),
    createdAt: z.string(),
    revealedAttributes: z.record(z.string(), z.string()),
  }),
  proofs: z.object({
    sig: hex,
    commitments: hex,
    challenge: hex,
    proofIdCredPub: numbered(hex),
    proofIpSig: hex,
    proofRegId: hex,
    credCounterLessThanMaxAccounts: hex,
  }),
})
export type UnsignedCredential = z.infer<typeof unsignedCredentialSchema>

const answerSchema = z.object({
  accountAddress: z.string(),
  serializedCredentialDeploymentTransaction: z.object({
    /** In seconds since 1970. */
    expiry: exactNumber,
    unsignedCdiStr: z.string(),
  }),
})

export type AccountProposal = {
  address: string
  credential: UnsignedCredential
  expiry: bigint
}

/**
 * What the identity app proposes to open for the key. With another key in it, or the address of another
 * credential, the user's money would go to somebody else.
 */
export function readAccountProposal(message: unknown, publicKey: string): AccountProposal {
  const { accountAddress, serializedCredentialDeploymentTransaction: transaction } =
    answerSchema.parse(message)
  const credential = unsignedCredentialSchema.parse(JSON.parse(transaction.unsignedCdiStr))
  const { keys, threshold } = credential.credentialPublicKeys
  const [first, ...others] = Object.values(keys)
  const isOwn =
    first?.schemeId === 'Ed25519' &&
    first.verifyKey.toLowerCase() === publicKey.toLowerCase() &&
    others.length === 0 &&
    // Payments are signed with the key number 0.
    '0' in keys &&
    threshold === 1
  if (!isOwn || accountAddress !== addressOfCredential(credential.credId)) {
    throw new ConcordiumForeignCredential()
  }
  return { address: accountAddress, credential, expiry: transaction.expiry }
}

/** The device app takes a credential piece by piece: its numbers say which one comes. */
export const CredentialStep = {
  KeyCount: 0x00,
  Key: 0x01,
  Identity: 0x02,
  Revoker: 0x03,
  Policy: 0x04,
  Attribute: 0x05,
  AttributeValue: 0x06,
  ProofLength: 0x07,
  Proof: 0x08,
  NewAccount: 0x09,
} as const

export type CredentialPiece = { step: number; data: Uint8Array }

/** All that the device signs, in its order; only the length of the proofs is not signed. */
export function listCredentialPieces(
  credential: UnsignedCredential,
  expiry: bigint,
): CredentialPiece[] {
  const { proofs } = credential
  const { credCounterLessThanMaxAccounts } = proofs
  const allProofs = concatBytes(
    serializeCredentialProofs(proofs),
    hexToBytes(credCounterLessThanMaxAccounts),
  )
  return [
    ...listValues(credential),
    { step: CredentialStep.ProofLength, data: uint(allProofs.length, 4) },
    { step: CredentialStep.Proof, data: allProofs },
    { step: CredentialStep.NewAccount, data: concatBytes(Uint8Array.of(0), uint(expiry, 8)) },
  ]
}

function listValues(credential: UnsignedCredential): CredentialPiece[] {
  const { credentialPublicKeys, credId, ipIdentity, revocationThreshold, arData, policy } =
    credential
  const keys = Object.entries(credentialPublicKeys.keys)
  const revokers = Object.entries(arData)
  const attributes = Object.entries(policy.revealedAttributes)
    .map(([name, value]) => ({ tag: tagOf(name), value: utf8ToBytes(value) }))
    .sort((a, b) => a.tag - b.tag)
  return [
    { step: CredentialStep.KeyCount, data: uint(keys.length, 1) },
    ...keys.map(([index, { verifyKey }]) => ({
      step: CredentialStep.Key,
      data: concatBytes(uint(BigInt(index), 1), Uint8Array.of(0), hexToBytes(verifyKey)),
    })),
    {
      step: CredentialStep.Identity,
      data: concatBytes(
        uint(credentialPublicKeys.threshold, 1),
        hexToBytes(credId),
        uint(ipIdentity, 4),
        uint(revocationThreshold, 1),
        uint(revokers.length, 2),
      ),
    },
    ...revokers.map(([id, { encIdCredPubShare }]) => ({
      step: CredentialStep.Revoker,
      data: concatBytes(uint(BigInt(id), 4), hexToBytes(encIdCredPubShare)),
    })),
    {
      step: CredentialStep.Policy,
      data: concatBytes(
        serializeYearMonth(policy.validTo),
        serializeYearMonth(policy.createdAt),
        uint(attributes.length, 2),
      ),
    },
    ...attributes.flatMap(({ tag, value }) => [
      { step: CredentialStep.Attribute, data: Uint8Array.of(tag, ...uint(value.length, 1)) },
      { step: CredentialStep.AttributeValue, data: value },
    ]),
  ]
}

/** What an identity may tell of its owner, by the chain's numbers. */
const attributeNames = [
  'firstName',
  'lastName',
  'sex',
  'dob',
  'countryOfResidence',
  'nationality',
  'idDocType',
  'idDocNo',
  'idDocIssuer',
  'idDocIssuedAt',
  'idDocExpiresAt',
  'nationalIdNo',
  'taxIdNo',
  'lei',
  'legalName',
  'legalCountry',
  'businessNumber',
  'registrationAuth',
]

function tagOf(name: string): number {
  const tag = attributeNames.indexOf(name)
  if (tag < 0) throw new Error(`Unknown attribute of an identity: ${name}`)
  return tag
}

export function serializeYearMonth(text: string): Uint8Array {
  if (text.length !== 6) {
    throw new Error(`Invalid yearMonth format: expected 6 characters (YYYYMM), got ${text.length}`)
  }
  if (!/^\d+$/.test(text)) {
    throw new Error(`Invalid yearMonth format: "${text}" could not be parsed`)
  }
  const month = Number(text.slice(4))
  if (month < 1 || month > 12) {
    throw new Error(`Invalid month: ${month} (must be between 1 and 12)`)
  }
  return concatBytes(uint(Number(text.slice(0, 4)), 2), uint(month, 1))
}

type Proofs = UnsignedCredential['proofs']

function serializeCredentialProofs(proofs: Proofs): Uint8Array {
  const owners = Object.entries(proofs.proofIdCredPub).sort(([a], [b]) => Number(a) - Number(b))
  return concatBytes(
    hexToBytes(proofs.sig),
    hexToBytes(proofs.commitments),
    hexToBytes(proofs.challenge),
    uint(owners.length, 4),
    ...owners.flatMap(([id, proof]) => [uint(BigInt(id), 4), hexToBytes(proof)]),
    hexToBytes(proofs.proofIpSig),
    hexToBytes(proofs.proofRegId),
  )
}

/** The proofs as the chain takes them: the signature stands before the last one. */
export function serializeSignedCredential(proofs: Proofs, signature: string): string {
  const { length } = hexToBytes(signature)
  if (length !== 64) {
    throw new Error(`Invalid signature length at index 0: expected 64 bytes, got ${length}`)
  }
  return bytesToHex(
    concatBytes(
      serializeCredentialProofs(proofs),
      Uint8Array.of(1, 0),
      hexToBytes(signature),
      hexToBytes(proofs.credCounterLessThanMaxAccounts),
    ),
  )
}
