import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { RawTx, Transaction } from '@scure/btc-signer'
import { expect, test, vi } from 'vitest'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { openApp } from '#sandbox/device/opened-app.ts'
import { apps } from '#sandbox/families/bitcoin/app/apps.ts'
import { splitTransaction } from '../../bytes/split-transaction.ts'
import { LegacyInstruction } from '../device-codes.ts'
import { LegacyProtocolClient } from './legacy-protocol-client.ts'
import { getTrustedInput } from './trusted-input.ts'

test('the device names an output of a transaction with long scripts', async () => {
  const { transport } = await openApp(apps, 'Dogecoin')
  const send = vi.spyOn(transport, 'send')
  const raw = RawTx.encode({
    version: 1,
    segwitFlag: false,
    witnesses: [],
    lockTime: 5,
    inputs: [
      { txid: new Uint8Array(32), index: 0, finalScriptSig: new Uint8Array(120), sequence: 0 },
    ],
    outputs: [
      { amount: 1n, script: new Uint8Array(600) },
      { amount: 2n, script: Uint8Array.of(0x51) },
    ],
  })
  const { id } = Transaction.fromRaw(raw, { allowUnknownInputs: true, allowUnknownOutputs: true })
  const trustedInput = await getTrustedInput(transport, 1, splitTransaction(bytesToHex(raw)))
  const name = bytesToHex(hexToBytes(id).reverse())
  expect(bytesToHex(trustedInput.slice(4, 48))).toBe(`${name}010000000200000000000000`)
  const sizes = send.mock.calls.map(([, , , , data]) => data?.length)
  expect(sizes.slice(2, 5)).toEqual([50, 50, 20 + 4])
})

const x = '79be667ef9dcbbac55a06295ce870b07029bfcdb2dce28d959f2815b16f81798'
const y = '483ada7726a3c4655da4fbfc0e1108a8fd17b448a68554199c47d08ffb10d4b8'
const outpoint = `${'11'.repeat(32)}03000000`

/** Gives the same key, trusted input and signature for everything. */
function connectScriptedDevice() {
  const answers: Record<number, string> = {
    [LegacyInstruction.GET_PUBLIC_KEY]: `4104${x}${y}00${'00'.repeat(32)}`,
    [LegacyInstruction.GET_TRUSTED_INPUT]: `32000000${outpoint}${'00'.repeat(16)}`,
    [LegacyInstruction.SIGN_UNTRUSTED_HASH]: '310602010702010801',
  }
  const sent: string[] = []
  const transport = {
    async send(_class, instruction, p1, p2, data = new Uint8Array()) {
      sent.push(`${bytesToHex(Uint8Array.of(instruction, p1, p2))} ${bytesToHex(data)}`)
      return hexToBytes(`${answers[instruction] ?? ''}9000`)
    },
  } as Partial<DeviceTransport> as DeviceTransport
  return { client: new LegacyProtocolClient(transport), sent }
}

const lock = `1976a914${'22'.repeat(20)}88ac`
const spent = `${'44'.repeat(36)}00feffffff`
/** The signature with its hash type, and the compressed key. */
const unlocking = `2c093006020107020108012102${x}`

function signPayment(chain: string, sourceHex: string, outputScriptHex: string) {
  const { client, sent } = connectScriptedDevice()
  const signed = client.createPaymentTransaction({
    inputs: [[splitTransaction(sourceHex, true, true, [chain]), 0, undefined, 0xfffffffd]],
    associatedKeysets: ["44'/0'"],
    outputScriptHex,
    blockHeight: 3_146_400,
    lockTime: 0x0102,
    expiryHeight: hexToBytes('b0be1900'),
    additionals: [chain],
  })
  return { signed, sent }
}

const zcashSource = `0000800a27a726b4d0d6c200000000a0be190001${spent}0115cd5b0700000000${lock}000000`

test('a Zcash payment has version 5 and the rules of its time', async () => {
  const outputs = `010100000000000000${lock}`
  const { signed, sent } = signPayment('zcash', `05${zcashSource}`, outputs)
  expect(await signed).toBe(
    `050000800a27a726f04dec4d02010000b0be190001${outpoint}${unlocking}fdffffff${outputs}000000`,
  )
  // The rules come first, and the user approves the outputs before anything is signed.
  expect(sent).toContain('440005 050000800a27a726f04dec4d01')
  expect(sent).toContain('480000 02010000000001b0be1900')
  expect(sent.at(-1)).toBe('480000 028000002c80000000000000010201b0be1900')
})

test('a Zcash payment from a transaction of version 6 ends before the device signs', async () => {
  const { signed, sent } = signPayment('zcash', `06${zcashSource}`, '00')
  await expect(signed).rejects.toThrow('Zcash v6 transactions are not supported')
  expect(sent.at(-1)).toBe(`428000 15cd5b0700000000${lock}`)
})

test('a Decred payment keeps its scripts apart', async () => {
  const source = `0100000001${spent}0115cd5b07000000000000${lock}0000000000000000`
  const outputs = `0101000000000000000000${lock}`
  const { signed, sent } = signPayment('decred', source, outputs)
  expect(await signed).toBe(
    `0100000001${outpoint}00fdffffff${outputs}02010000b0be1900` +
      `0115cd5b070000000000000000ffffffff${unlocking}`,
  )
  expect(sent).toContain(`428000 15cd5b07000000000000${lock}`)
})
