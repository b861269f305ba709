import { bytesToHex } from '@noble/hashes/utils.js'
import { getBase64Decoder, getTransactionDecoder, getTransactionEncoder } from '@solana/kit'
import { afterEach, expect, test, vi } from 'vitest'
import { findAssociatedTokenAddress } from '../node/programs.ts'
import { findMint } from '../node/token-lookups.ts'
import { answerNode, context, parsedAccount } from '../testing/answer-node.ts'
import { combine, getRecentBlockhash, readTransaction, writeTransaction } from './combine.ts'
import { getTokenAccountSpace } from './craft/token-account-size.ts'
import { computeTokenTransferFee } from './craft/token-transfer-fee.ts'
import { craftRawTransaction, craftTransaction } from './craft-transaction.ts'
import { estimateFees } from './estimate-fees.ts'

const sender = 'GjJyeC1r2RgkuoCWMyPYkCWSGSGLcz266EaAkLA27AhL'
const recipient = '9WzDXwBbmkg8ZTbNMqUxvQRAyrZzDsGYdLVL9zYtAWWM'
const asset = { type: 'native' }
const payment = { intentType: 'transaction', type: 'transfer', sender, recipient, asset } as const

afterEach(() => vi.unstubAllGlobals())

test('a payment waits for its blockhash on the scale of the account, which is that of slots', async () => {
  answerNode()
  const { validUntilHeight, details } = await craftTransaction(context, { ...payment, amount: 1n })
  expect(validUntilHeight).toBe(1500)
  expect(details).toMatchObject({ lastValidBlockHeight: 90, estimatedFee: '5000' })
})

test('a transaction of an app gets a fresh blockhash, unless somebody has signed it', async () => {
  const old = 'CmpNeggWJ4JaWJeJ8YKN1Zypmk7uvQq3PECGUCAEMbky'
  answerNode(
    {},
    {
      getLatestBlockhash: () => ({
        context: { slot: 1 },
        value: { blockhash: old, lastValidBlockHeight: 1 },
      }),
    },
  )
  const { transaction } = await craftTransaction(context, { ...payment, amount: 1n })
  answerNode()
  const recraft = async (signature: number) => {
    const bytes = new Uint8Array(64).fill(signature)
    const given = { ...readTransaction(transaction), signatures: { [sender]: bytes as never } }
    const value = new Uint8Array(getTransactionEncoder().encode(given))
    const intent = { ...payment, amount: 0n, type: 'raw', data: { type: 'buffer', value } } as const
    return getRecentBlockhash(
      readTransaction((await craftTransaction(context, intent)).transaction),
    )
  }
  expect(await recraft(0)).not.toBe(old)
  expect(await recraft(1)).not.toBe(old)
  expect(await recraft(2)).toBe(old)

  const untouched = await craftRawTransaction(context, transaction, sender)
  expect(untouched.transaction).toBe(transaction)
  const refusals = [
    [' ', sender, 'Empty raw transaction'],
    [getBase64Decoder().decode(Uint8Array.of(1, 2)), sender, 'Invalid or unsupported'],
    ['no base64!', sender, 'Invalid or unsupported'],
    [transaction, recipient, 'Sender does not match transaction fee payer'],
  ] as const
  for (const [raw, payer, message] of refusals) {
    await expect(craftRawTransaction(context, raw, payer)).rejects.toMatchObject({
      name: 'UnfitAppTransaction',
      message: expect.stringContaining(message),
    })
  }
})

test('a node cannot choose who may spend tokens', async () => {
  const mint = 'EPjFWdd5AufqSSqeM2qN1xzybapC8G4wEGGkZwyTDt1v'
  const typed = await findAssociatedTokenAddress(recipient, mint, 'spl-token')
  const approveWhenNodeNames = (owner: string) => {
    answerNode({
      [mint]: parsedAccount('spl-token', 'mint', { decimals: 6 }),
      [typed]: parsedAccount('spl-token', 'account', { mint, owner, state: 'initialized' }),
    })
    return craftTransaction(context, {
      ...payment,
      type: 'token.approve',
      recipient: typed,
      amount: 5n,
      asset: { type: 'spl-token', assetReference: mint },
    })
  }
  await expect(approveWhenNodeNames(mint)).rejects.toThrow('SolanaAddressIsTokenAccount')
  await expect(approveWhenNodeNames(recipient)).resolves.toHaveProperty('transaction')
})

test('tokens do not go to an account of a token account, which nobody could spend from', async () => {
  const mint = 'EPjFWdd5AufqSSqeM2qN1xzybapC8G4wEGGkZwyTDt1v'
  const typed = await findAssociatedTokenAddress(recipient, mint, 'spl-token')
  // The node that is asked now does not know the typed account, as the one before it did.
  answerNode({ [mint]: parsedAccount('spl-token', 'mint', { decimals: 6 }) })
  const token = { type: 'spl-token', assetReference: mint }
  const pay = (to: string) =>
    craftTransaction(context, { ...payment, recipient: to, amount: 5n, asset: token })
  await expect(pay(recipient)).resolves.toHaveProperty('transaction')
  await expect(pay(typed)).rejects.toThrow('SolanaAddressOffCurve')
  // Without a fee nobody would get to the validation, which names the fault.
  const intent = { ...payment, recipient: typed, amount: 5n, asset: token }
  await expect(estimateFees(context, intent)).resolves.toEqual({ value: 5000n })
})

test('more than a plain number holds can be sent, also where the issuer takes a part', async () => {
  const mint = 'EPjFWdd5AufqSSqeM2qN1xzybapC8G4wEGGkZwyTDt1v'
  const config = { epoch: 0, maximumFee: 50, transferFeeBasisPoints: 100 }
  const state = { newerTransferFee: config, olderTransferFee: config }
  const payWith = async (extensions: object[]) => {
    findMint.reset()
    answerNode({ [mint]: parsedAccount('spl-token-2022', 'mint', { decimals: 9, extensions }) })
    const asset = { type: 'spl-token-2022', assetReference: mint }
    const { transaction } = await craftTransaction(context, {
      ...payment,
      amount: 2n ** 60n + 1n,
      asset,
    })
    return bytesToHex(new Uint8Array(readTransaction(transaction).messageBytes))
  }
  expect(await payWith([])).toContain('0100000000000010')
  // With the issuer's 50.
  const withFee = await payWith([{ extension: 'transferFeeConfig', state }])
  expect(withFee).toContain('3300000000000010')
})

test('nobody pays for an account of the recipient that the fee did not hold', async () => {
  const mint = 'EPjFWdd5AufqSSqeM2qN1xzybapC8G4wEGGkZwyTDt1v'
  answerNode({ [mint]: parsedAccount('spl-token', 'mint', { decimals: 6 }) })
  const token = { type: 'spl-token', assetReference: mint }
  const payFor = (value: bigint) =>
    craftTransaction(context, { ...payment, amount: 5n, asset: token }, { customFees: { value } })
  await expect(payFor(5000n + 1165n)).resolves.toHaveProperty('transaction')
  await expect(payFor(500n)).rejects.toThrow('ReviewedPaymentChanged')
})

// As the chain's own program makes them.
test.each([
  ['confidentialTransferMint', 170],
  ['transferFeeConfig', 182],
  ['nonTransferable', 174],
  ['transferHook', 175],
  ['pausableConfig', 174],
])('rent is paid for a token account with %s of %i bytes', (extension, size) => {
  const extensions = [{ extension }]
  expect(getTokenAccountSpace({ program: 'spl-token-2022', decimals: 2, extensions })).toBe(size)
})

test('one signature of the right length goes into its place', async () => {
  answerNode()
  const { transaction } = await craftTransaction(context, { ...payment, amount: 1n })
  const signature = new Uint8Array(64).fill(7)
  const signed = combine(transaction, [bytesToHex(signature)])
  const { signatures } = getTransactionDecoder().decode(
    getTransactionEncoder().encode(readTransaction(signed)),
  )
  expect(signatures).toEqual({ [sender]: signature })
  expect(writeTransaction(readTransaction(signed))).toBe(signed)
  expect(() => combine(transaction, [])).toThrow('exactly one signature, got 0')
  expect(() => combine(transaction, ['00'.repeat(63)])).toThrow('expected 64, got 63')
})

test.each([
  [1000n, false, 9, { transferAmountIncludingFee: '1011', transferFee: '11' }],
  [1000n, true, 9, { transferAmountIncludingFee: '1000', transferFee: '10' }],
  [1_000_000n, false, 9, { transferAmountIncludingFee: '1000050', transferFee: '50' }],
  [1000n, false, 8, { transferAmountIncludingFee: '1000', transferFee: '0' }],
  [12345678901234567n, true, 9, { transferAmountIncludingFee: '12345678901234567' }],
])('the fee of a token: %s, everything: %s, epoch %s', (amount, useAllAmount, epoch, expected) => {
  const config = {
    olderTransferFee: { epoch: 0, maximumFee: 50, transferFeeBasisPoints: 0 },
    newerTransferFee: { epoch: 9, maximumFee: 50, transferFeeBasisPoints: 100 },
  }
  expect(computeTokenTransferFee(amount, useAllAmount, config, epoch)).toMatchObject(expected)
})
