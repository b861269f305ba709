import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { RawTx, Transaction } from '@scure/btc-signer'
import { expect, test } from 'vitest'
import { hashTransaction, serializeTransactionForDevice } from './serialize-transaction.ts'
import { splitTransaction } from './split-transaction.ts'
import type { TransactionRecord } from './transaction-record.ts'

const outputs = `0215cd5b07000000001976a914${'22'.repeat(20)}88ac010000000000000017a914${'33'.repeat(20)}87`
const input = `${'11'.repeat(32)}03000000050102030405feffffff`

/** Written by another library, which also gave the hash below. */
const zcashV4 = `0400008085202f8901${input}${outputs}05000000a0be19000000000000000000000000`
const zcashV5 = `050000800a27a726b4d0d6c205000000a0be190001${input}${outputs}000000`

const toId = (transaction: TransactionRecord) => bytesToHex(hashTransaction(transaction).reverse())

/** Also by another library, with an older input and one with witnesses. */
function writeTransaction(): Transaction {
  const filler = new Uint8Array(300).fill(7)
  const inputs = [filler, new Uint8Array()].map((finalScriptSig, index) => ({
    txid: new Uint8Array(32).fill(index + 1),
    index,
    finalScriptSig,
    sequence: 0xfffffffd,
  }))
  const outputs = [{ amount: 110_000n, script: hexToBytes(`0014${'22'.repeat(20)}`) }]
  const witnesses = [[], [filler, new Uint8Array(), Uint8Array.of(1)]]
  const fields = { version: 2, segwitFlag: true, inputs, outputs, witnesses, lockTime: 800_000 }
  return Transaction.fromRaw(RawTx.encode(fields), { allowUnknownInputs: true })
}

test('a Bitcoin transaction is put together again as it was, and has the hash it is known by', () => {
  const written = writeTransaction()
  const record = splitTransaction(written.hex, true)
  expect(bytesToHex(serializeTransactionForDevice(record, false))).toBe(written.hex)
  expect(toId(record)).toBe(written.id)
})

test('Zcash transactions of both layouts', () => {
  const v4 = splitTransaction(zcashV4, true, true)
  expect(toId(v4)).toBe('bd630d1fd6cbefae9319f8ef6efd8bbd0cb2f612ffc2ab8688150db7b1cd60f1')
  const { outputs: paid, ...v5 } = splitTransaction(zcashV5, true, true)
  expect(paid).toEqual(v4.outputs)
  expect(v5.inputs).toEqual(v4.inputs)
  // The device signs the outputs apart from the rest.
  const serialized = serializeTransactionForDevice(v5, true, undefined, ['zcash'])
  expect(`${bytesToHex(serialized)}${outputs}000000`).toBe(zcashV5)
})

test('Zcash transactions of version 5 have the names that another library gives them', () => {
  const transaction =
    '050000800a27a72630f337540000000070e133000211111111111111111111111111111111111111111111111111111111111111110100000003515151ffffffff2222222222222222222222222222222222222222222222222222222222222222000000000452525252feffffff0270110100000000001976a914333333333333333333333333333333333333333388ac4e61bc00000000001976a914444444444444444444444444444444444444444488ac000000'
  expect(toId(splitTransaction(transaction, true, true))).toBe(
    '23ac06a3aea4dda67e16bdd0894538709bd73556eba4e6768a3469ffd20b018f',
  )
})

test('a payment out of a shielded pool, which has no inputs, is not taken for one with witnesses', () => {
  const sapling = `01${'a1'.repeat(96)}02${'a2'.repeat(2 * 756)}${'a3'.repeat(8)}${'a4'.repeat(32)}`
  const saplingProofs = 'a5'.repeat(192 + 64 + 2 * 192 + 64)
  const orchard = `01${'b1'.repeat(820)}b2${'b3'.repeat(8)}${'b4'.repeat(32)}`
  const orchardProofs = `03${'b5'.repeat(3 + 64 + 64)}`
  const header = zcashV5.slice(0, 40)
  const output = `01${'00'.repeat(8)}00`
  const transaction = `${header}00${output}${sapling}${saplingProofs}${orchard}${orchardProofs}`
  const record = splitTransaction(transaction, true, true)
  expect(record.outputs).toHaveLength(1)
  expect(record.witness).toBeUndefined()
  expect(record.sapling?.vOutputSapling).toHaveLength(2)
  expect(record.sapling?.anchorSapling).toEqual(new Uint8Array(32).fill(0xa4))
  expect(record.orchard?.vActions[0]?.outCiphertext).toEqual(new Uint8Array(80).fill(0xb1))
  expect(record.orchard?.anchor).toEqual(new Uint8Array(32).fill(0xb4))
})

test('a Decred transaction keeps its scripts among the witnesses', () => {
  const prefix = `0100000001${'11'.repeat(32)}0300000001ffffffff01${'05'.repeat(8)}0000015105000000a0be1900`
  const witness = `01${'00'.repeat(16)}0151`
  const record = splitTransaction(prefix + witness, true, false, ['decred'])
  expect(record.inputs[0]?.tree).toEqual(Uint8Array.of(1))
  expect(record.outputs?.[0]?.script).toEqual(Uint8Array.of(0x51))
  expect(record.nExpiryHeight).toEqual(hexToBytes('a0be1900'))
  expect(record.witness).toEqual(hexToBytes(witness))
})

test('what is cut short, too long or no transaction is refused', () => {
  const refusal = expect.objectContaining({ name: 'InvalidTransactionBytes' })
  const { hex } = writeTransaction()
  for (let length = 0; length < hex.length; length++) {
    expect(() => splitTransaction(hex.slice(0, length), true)).toThrow(refusal)
  }
  for (const text of [`${hex}00`, 'not found', `ff${zcashV5.slice(2)}`]) {
    expect(() => splitTransaction(text, true)).toThrow(refusal)
  }
})
