import { bytesToHex } from '@noble/hashes/utils.js'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import { plugInScriptedDevice } from '#device/connect-app/plug-in-scripted-device.ts'
import type { ScriptedDevice } from '#device/transports/scripted-device.ts'
import type { TronIntent } from './intent.ts'
import { tronSigner } from './signer.ts'
import { buildContract } from './transaction/build-contract.ts'
import { encodeTransaction } from './transaction/encode-transaction.ts'

const address = 'TPL66VK2gCXNCD7EJg9pgJRfqcRazjhUZY'
const path = "44'/195'/0'/0/0"
const numberedToken = { type: 'trc10', assetReference: '1002000' }
let device: ScriptedDevice
let answers: Record<string, string> = {}

beforeEach(() => {
  device = plugInScriptedDevice(apdu => `${answers[apdu.slice(0, 4)] ?? 'ab'.repeat(65)}9000`)
  setEnv('CAL_SERVICE_URL', 'http://tokens.test')
  describeToken('abcd')
})
afterEach(() => {
  vi.unstubAllGlobals()
  setEnv('CAL_SERVICE_URL', '')
  answers = {}
})

function describeToken(signature: string) {
  const signatures = { prod: signature, test: signature }
  vi.stubGlobal('fetch', async () => Response.json([{ descriptor: { data: '', signatures } }]))
}

function write(intent: Partial<TronIntent>, memo = '') {
  const whole: TronIntent = {
    intentType: 'transaction',
    type: 'send',
    sender: address,
    recipient: address,
    amount: 1n,
    asset: { type: 'native' },
    ...intent,
  }
  const times = { expiration: 1_900_000_060_000, timestamp: 1_900_000_000_000 }
  const contract = buildContract(whole)
  return bytesToHex(encodeTransaction({ contract, blockId: 'ab'.repeat(32), ...times, memo }))
}
const vote = (count: number) =>
  write({
    type: 'vote',
    data: { type: 'tron', votes: Array(count).fill({ address, voteCount: 3000 }) },
  })

/** The first parameter of each part. */
async function sign(transaction: string): Promise<string[]> {
  await tronSigner.context('', signer => signer.signTransaction(path, transaction))
  return device.received.filter(apdu => apdu.startsWith('e004')).map(apdu => apdu.slice(4, 6))
}

test.each([
  ['a payment', write({}), ['10']],
  ['a long memo', write({}, 'x'.repeat(240)), ['00', '80', '90']],
  ['five votes', vote(5), ['00', '90']],
  ['a token with a number', write({ asset: numberedToken }), ['00', 'a8']],
])('%s goes to the device field by field', async (_what, transaction, parts) => {
  expect(await sign(transaction)).toEqual(parts)
})

test('a damaged description of a token stops no payment', async () => {
  describeToken('abc')
  expect(await sign(write({ asset: numberedToken }))).toEqual(['10'])
})

test('what the app cannot read never reaches the device', async () => {
  await expect(sign(vote(6))).rejects.toMatchObject({ name: 'TronTransactionTooLong' })
  await expect(sign(`${write({})}ff`)).rejects.toMatchObject({ name: 'TronInvalidPayloadError' })
  expect(device.received.filter(apdu => apdu.startsWith('e004'))).toEqual([])
})

test.each([
  ['0f00080a', ['0.8.10', 810, true, true, true, true]],
  ['0f000105', ['0.1.5', 105, true, true, true, true]],
  ['06000101', ['0.1.1', 101, true, false, false, false]],
])('the app’s configuration %s', async (answer, expected) => {
  answers = { e006: answer }
  await tronSigner.context('', async signer => {
    const { version, versionN, ...flags } = await signer.getAppConfiguration()
    const { allowData, allowContract, truncateAddress, signByHash } = flags
    const read = [version, versionN, allowData, allowContract, truncateAddress, signByHash]
    expect(read).toEqual(expected)
  })
})

test('the app gives the chain code, shares a secret and signs a hash', async () => {
  const pathBytes = '058000002c800000c3800000000000000000000000'
  answers = { e002: `02beef0154${'cc'.repeat(32)}` }
  await tronSigner.context('', async signer => {
    const answer = { publicKey: 'beef', address: 'T', chainCode: 'cc'.repeat(32) }
    expect(await signer.getAddress(path, { chainCode: true })).toEqual(answer)
    expect(await signer.getECDHSecret(path, '04beef')).toBe('ab'.repeat(65))
    expect(await signer.signTransactionHash(path, '11'.repeat(32))).toBe('ab'.repeat(65))
  })
  expect(device.received.filter(apdu => /^e00[25a]/.test(apdu))).toEqual([
    `e002000115${pathBytes}`,
    `e00a000118${pathBytes}04beef`,
    `e005000035${pathBytes}${'11'.repeat(32)}`,
  ])
})
