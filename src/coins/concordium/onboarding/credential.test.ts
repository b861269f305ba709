import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, concatBytes } from '@noble/hashes/utils.js'
import { expect, it } from 'vitest'
import {
  CredentialStep,
  listCredentialPieces,
  readAccountProposal,
  serializeSignedCredential,
  serializeYearMonth,
  type UnsignedCredential,
} from './credential.ts'

const publicKey = 'cd'.repeat(32)
const key = { schemeId: 'Ed25519', verifyKey: publicKey }
const credential: UnsignedCredential = {
  credentialPublicKeys: { keys: { 0: key }, threshold: 1 },
  credId:
    'b317d3fea7de56f8c96f6e72820c5cd502cc0eef8454016ee548913255897c6b52156cc60df965d3efb3f160eff6ced4',
  ipIdentity: 3,
  revocationThreshold: 2,
  arData: {
    1: { encIdCredPubShare: 'a1'.repeat(96) },
    2: { encIdCredPubShare: 'a2'.repeat(96) },
    10: { encIdCredPubShare: 'aa'.repeat(96) },
  },
  policy: {
    validTo: '203101',
    createdAt: '202612',
    revealedAttributes: { nationality: 'DK', firstName: 'Søren', idDocNo: '4711' },
  },
  proofs: {
    sig: '11'.repeat(96),
    commitments: '22'.repeat(300),
    challenge: '33'.repeat(32),
    proofIdCredPub: { 1: '41'.repeat(64), 2: '42'.repeat(64), 10: '4a'.repeat(64) },
    proofIpSig: '55'.repeat(200),
    proofRegId: '66'.repeat(96),
    credCounterLessThanMaxAccounts: '77'.repeat(500),
  },
}

it('gives the device what the chain wants to have signed', () => {
  const signed = listCredentialPieces(credential, 1_800_000_000n)
    .filter(({ step }) => step !== CredentialStep.ProofLength)
    .map(({ data }) => data)
  // As @concordium/web-sdk 12.0.2 has it.
  expect(bytesToHex(sha256(concatBytes(...signed)))).toBe(
    '810943192ad5b852c4ea00163859c33c25c30e111e304fbc57f25d9c1c7619f1',
  )
})

it('puts the signature before the last proof', () => {
  const signed = serializeSignedCredential(credential.proofs, 'ab'.repeat(64))
  expect(signed.endsWith(`${'66'.repeat(96)}0100${'ab'.repeat(64)}${'77'.repeat(500)}`)).toBe(true)
})

const address = '4Rrg8bdCfGKVe7qMgbXS2UfRq8EbCPmdLZqSarXkHjm66Tv6F7'
const propose = (credentialPublicKeys: object, accountAddress = address) => ({
  accountAddress,
  serializedCredentialDeploymentTransaction: {
    expiry: 1_800_000_000,
    unsignedCdiStr: JSON.stringify({ ...credential, credentialPublicKeys }),
  },
})
const foreign = { ...key, verifyKey: 'f0'.repeat(32) }

it.each([
  ['another key', propose({ keys: { 0: foreign }, threshold: 1 })],
  ['a second key', propose({ keys: { 0: key, 1: foreign }, threshold: 1 })],
  ['more signatures than the device gives', propose({ keys: { 0: key }, threshold: 2 })],
  [
    'the address of another account',
    propose(
      { keys: { 0: key }, threshold: 1 },
      '3a9gh23nNY3kH4k3ajaCqAbM8rcbWMor2VhEzQ6qkn2r17UU7w',
    ),
  ],
])('refuses %s', (_, proposal) => {
  expect(() => readAccountProposal(proposal, publicKey)).toThrow('ConcordiumForeignCredential')
})

it("takes the device's own account", () => {
  const proposal = propose({ keys: { 0: key }, threshold: 1 })
  expect(readAccountProposal(proposal, publicKey)).toMatchObject({ address, credential })
})

it.each([
  ['20271', 'expected 6 characters'],
  ['2027ab', 'could not be parsed'],
  ['202713', 'Invalid month: 13'],
])('knows no month %s', (text, message) => {
  expect(() => serializeYearMonth(text)).toThrow(message)
})
