import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { afterEach, expect, it, vi } from 'vitest'
import {
  encodeBlocks,
  makeCommandBlock,
  NO_PARENT,
} from '#packages/wallet-sync/key-ring-protocol/command-block.ts'
import {
  hashLoginChallenge,
  writeLoginChallenge,
} from '#packages/wallet-sync/key-ring-protocol/login-challenge.ts'
import { isSignedBy } from '#packages/wallet-sync/key-ring-protocol/signatures.ts'
import { CommandType } from '#packages/wallet-sync/key-ring-protocol/wire-format.ts'
import { TrustchainSDK } from '../sdk/trustchain-sdk.ts'
import { createMemberCredentials, toKeyPair } from '../store/member-credentials.ts'
import { MemoryKeyRingApp } from '../testing/memory-key-ring-app.ts'
import { fetchFromMemory, type MemoryRequest } from '../testing/memory-services.ts'
import { HWDeviceProvider } from './hw-device-provider.ts'
import { TrustchainBroker } from './trustchain-broker.ts'

const credentials = createMemberCredentials()
const { publicKey } = toKeyPair(credentials)
const trustchain = { rootId: 'ab', walletSyncEncryptionKey: '', applicationPath: "m/0'/16'/0'" }
const nonce = new Uint8Array(32).fill(7)
const challengeFor = (host: string, named = host) => ({
  json: { host: named },
  tlv: bytesToHex(writeLoginChallenge({ host, nonce })),
})
const member = { type: CommandType.AddMember, name: 'Thief', publicKey, permissions: 7 }
const block = makeCommandBlock(publicKey, [member], new Uint8Array(), NO_PARENT)

afterEach(() => vi.unstubAllGlobals())

it.each([
  ['a login at another service', challengeFor('bank.test', 'trustchain.test')],
  ['a block that adds a member', { json: { host: 'x' }, tlv: bytesToHex(encodeBlocks([block])) }],
])('signs no challenge that is %s', async (_, challenge) => {
  const answers = vi.fn()
  const service = ({ method }: MemoryRequest) => (method === 'POST' ? answers() : challenge)
  vi.stubGlobal('fetch', fetchFromMemory({ 'trustchain.test': service }))
  const apiBaseUrl = 'https://trustchain.test'
  const provider = new HWDeviceProvider(apiBaseUrl, new MemoryKeyRingApp().withDevice)
  const sdk = new TrustchainSDK({ applicationId: 16, name: '', apiBaseUrl }, provider)
  await expect(sdk.auth(trustchain, credentials)).rejects.toThrow()
  await expect(provider._authWithDevice('')).rejects.toThrow()
  expect(answers).not.toHaveBeenCalled()
})

it('logs in to another service only where the signed challenge says so', async () => {
  const store = { memberCredentials: credentials, trustchain }
  const broker = new TrustchainBroker(async () => store)
  const requests: MemoryRequest[] = []
  const service = (request: MemoryRequest) => {
    requests.push(request)
    return { code: 'code', grant: 'grant', token: 'token' }
  }
  vi.stubGlobal('fetch', fetchFromMemory({ 'shop.test': service, 'thief.test': service }))
  const login = { clientId: 'id', redirectUri: 'https://shop.test', codeVerifier: 'verifier' }

  // The thief asked the shop for a challenge, and names himself as the one who wants the answer.
  for (const challenge of [
    challengeFor('shop.test', 'thief.test'),
    challengeFor('shop.test@thief.test'),
    { json: {}, tlv: 'x' },
  ]) {
    await expect(broker.authenticate({ ...login, challenge })).rejects.toMatchObject({
      name: 'BrokerInvalidChallenge',
    })
  }
  expect(requests).toEqual([])

  const challenge = challengeFor('shop.test')
  expect(await broker.authenticate({ ...login, challenge })).toBe('token')
  const { signature } = requests[0]?.body ?? {}
  const signatureBytes = hexToBytes(signature.signature)
  const digest = hashLoginChallenge({ host: 'shop.test', nonce })
  expect(isSignedBy(digest, signatureBytes, publicKey)).toBe(true)
  expect(signature.attestation).toBe('02026162')

  const noMember = new TrustchainBroker(async () => ({ trustchain: null, memberCredentials: null }))
  await expect(noMember.authenticate({ ...login, challenge })).rejects.toMatchObject({
    name: 'BrokerMissingCredentials',
    brokerId: 'qkrp',
  })
})
