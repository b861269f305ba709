import { bytesToHex } from '@noble/hashes/utils.js'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import { DeviceManagementKit } from '#device/kit/device-management-kit.ts'
import { setDeviceManagementKit } from '#device/kit/shared-kit.ts'
import { ScriptedDevice } from '#device/transports/scripted-device.ts'
import type { TronIntent } from './intent.ts'
import { tronSigner } from './signer.ts'
import { buildContract } from './transaction/build-contract.ts'
import { encodeTransaction } from './transaction/encode-transaction.ts'

const address = 'TPL66VK2gCXNCD7EJg9pgJRfqcRazjhUZY'
let device: ScriptedDevice

beforeEach(() => {
  const kit = new DeviceManagementKit()
  setDeviceManagementKit(kit)
  device = new ScriptedDevice(() => `${'ab'.repeat(65)}9000`)
  kit.addTransport(device)
  setEnv('CAL_SERVICE_URL', 'http://tokens.test')
  vi.stubGlobal('fetch', async () =>
    Response.json([{ descriptor: { data: '', signatures: { prod: 'abcd', test: 'abcd' } } }]),
  )
})
afterEach(() => {
  vi.unstubAllGlobals()
  setEnv('CAL_SERVICE_URL', '')
})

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
  const path = "44'/195'/0'/0/0"
  await tronSigner.context('', signer => signer.signTransaction(path, transaction))
  return device.received.filter(apdu => apdu.startsWith('e004')).map(apdu => apdu.slice(4, 6))
}

test.each([
  ['a payment', write({}), ['10']],
  ['a long memo', write({}, 'x'.repeat(240)), ['00', '80', '90']],
  ['five votes', vote(5), ['00', '90']],
  [
    'a token with a number',
    write({ asset: { type: 'trc10', assetReference: '1002000' } }),
    ['00', 'a8'],
  ],
])('%s goes to the device field by field', async (_what, transaction, parts) => {
  expect(await sign(transaction)).toEqual(parts)
})

test('what the app cannot read never reaches the device', async () => {
  await expect(sign(vote(6))).rejects.toThrow('Too many bytes to encode.')
  await expect(sign(`${write({})}ff`)).rejects.toThrow('Failed to serialize transaction')
  expect(device.received.filter(apdu => apdu.startsWith('e004'))).toEqual([])
})
