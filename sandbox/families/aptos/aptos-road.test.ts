import { createPublicKey, verify } from 'node:crypto'
import {
  AccountAuthenticatorEd25519,
  Deserializer,
  Ed25519PublicKey,
  generateSigningMessageForTransaction,
  generateUserTransactionHash,
  SignedTransaction,
  SimpleTransaction,
  type TransactionAuthenticatorEd25519,
} from '@aptos-labs/ts-sdk'
import { hexToBytes } from '@noble/hashes/utils.js'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { getStakingPositions } from '#coins/aptos/account.ts'
import { hashTransaction } from '#coins/aptos/transaction/broadcast.ts'
import type { AptosTransaction } from '#coins/aptos/transaction.ts'
import { addPendingOperation } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { getSignedAmount } from '#core/operations/operation-parts.ts'
import { openTestWallet } from '../../test-wallet.ts'
import { friend, pools } from '../aptos.ts'
import { getNextUnlock } from './state.ts'
import { cake, usdc } from './tokens.ts'

let wallet: Awaited<ReturnType<typeof openTestWallet>>
let account: Account

beforeAll(async () => {
  // The pools begin a new period now, and what is unlocked waits for its end.
  vi.useFakeTimers({ toFake: ['Date'], now: (getNextUnlock() + 1) * 1000 })
  wallet = await openTestWallet('aptos')
  account = (await wallet.scan())[0] as Account
})
afterAll(async () => {
  await wallet.sandbox.stop()
  vi.useRealTimers()
})

const apt = (amount: number) => new BigNumber(amount).shiftedBy(8)
const pool = pools[0]?.address ?? ''

async function prepare(patch: Partial<AptosTransaction>) {
  const blank = wallet.bridge.createTransaction(account)
  const draft = wallet.bridge.updateTransaction(blank, patch)
  const transaction = await wallet.bridge.prepareTransaction(account, draft)
  return { transaction, ...(await wallet.bridge.getTransactionStatus(account, transaction)) }
}

async function wait(milliseconds = 30_000): Promise<void> {
  vi.setSystemTime(Date.now() + milliseconds)
  account = await wallet.restore(await wallet.sync(account))
}

/** Signs, sends and syncs. What waited and what the chain lists must tell the same. */
async function run(patch: Partial<AptosTransaction>): Promise<Operation> {
  const { transaction, errors } = await prepare(patch)
  expect(errors).toEqual({})
  const signedOperation = await wallet.sign(account, transaction)
  const pending = await wallet.bridge.broadcast({ account, signedOperation })
  account = addPendingOperation(account, pending)
  await wait()
  expect(account.pendingOperations).toEqual([])
  const history = BigNumber.sum(...account.operations.map(getSignedAmount))
  expect(history.toFixed()).toBe(account.balance.toFixed())
  const found = account.operations.find(({ hash }) => hash === pending.hash) as Operation
  expect(found).toMatchObject({ type: pending.type, hasFailed: false })
  return found
}

test('the chain’s own library reads what was signed, and names the account', async () => {
  const key = new Ed25519PublicKey(account.xpub ?? '')
  expect(key.authKey().derivedAddress().toStringLong()).toBe(account.freshAddress)

  const payment = await prepare({ recipient: friend, amount: apt(1) })
  const { signature } = await wallet.sign(account, payment.transaction)
  const read = SignedTransaction.deserialize(new Deserializer(hexToBytes(signature)))
  const { public_key, signature: signed } = read.authenticator as TransactionAuthenticatorEd25519
  expect(public_key.toString()).toBe(key.toString())
  const transaction = new SimpleTransaction(read.raw_txn)
  const message = generateSigningMessageForTransaction(transaction)
  const x = Buffer.from(key.toUint8Array()).toString('base64url')
  const verifier = createPublicKey({ format: 'jwk', key: { kty: 'OKP', crv: 'Ed25519', x } })
  expect(verify(null, message, verifier, signed.toUint8Array())).toBe(true)
  const senderAuthenticator = new AccountAuthenticatorEd25519(public_key, signed)
  const hash = generateUserTransactionHash({ transaction, senderAuthenticator })
  expect(hashTransaction(signature)).toBe(hash)
})

test('tokens of both kinds are found and sent', async () => {
  const sent = [
    [usdc, 100_000_000, 250_000_000],
    [cake, 15e8, 40e8],
  ] as const
  for (const [token, amount, before] of sent) {
    const find = () => account.subAccounts?.find(one => one.token.id === token.id)
    expect(find()?.balance.toNumber()).toBe(before)
    const patch = { subAccountId: find()?.id ?? null, amount: new BigNumber(amount) }
    const operation = await run({ ...patch, recipient: friend })
    expect(operation).toMatchObject({ type: 'FEES', recipients: [friend] })
    expect(operation.subOperations).toMatchObject([{ type: 'OUT', recipients: [friend] }])
    expect(find()?.balance.toNumber()).toBe(before - amount)
  }
})

test('what is about to be staked cannot be sent; once it is lost, its number is free', async () => {
  const { transaction } = await prepare({ mode: 'stake', recipient: pool, amount: apt(100) })
  const { operation } = await wallet.sign(account, transaction)
  const { spendableBalance } = account
  account = addPendingOperation(account, { ...operation, hash: 'lost' })
  const most = await wallet.bridge.estimateMaxSpendable({ account })
  expect(most.lt(spendableBalance.minus(apt(100)))).toBe(true)

  await wait(11 * 60_000)
  expect(account.pendingOperations).toHaveLength(1)
  expect(await run({ recipient: friend, amount: apt(1) })).toMatchObject({ type: 'OUT' })
})

test('a stake starts, ends, starts again and comes back', async () => {
  const { errors } = await prepare({ mode: 'stake', recipient: pool, amount: apt(10) })
  expect(errors.amount).toMatchObject({
    name: 'StakeBelowMinimum',
    minimumAmount: expect.stringMatching(/^11\sAPT$/),
  })

  const { balance } = account
  const staked = await run({ mode: 'stake', recipient: pool, amount: apt(30) })
  expect(staked).toMatchObject({ type: 'STAKE', recipients: [pool] })
  expect(account.balance.toFixed()).toBe(balance.minus(staked.fee).toFixed())
  expect(account.spendableBalance.lt(balance.minus(apt(30)))).toBe(true)

  const all = { recipient: pool, useAllAmount: true }
  const unlocked = { recipient: pool, amount: apt(12) }
  expect(await run({ mode: 'unstake', ...unlocked })).toMatchObject({ type: 'UNSTAKE' })
  expect(await run({ mode: 'restake', ...all })).toMatchObject({ type: 'STAKE' })
  await run({ mode: 'unstake', ...all })
  const [position] = getStakingPositions(account)
  expect(position?.pendingInactive.toFixed()).toBe(apt(30).toFixed())

  await wait(3_600_000)
  expect(getStakingPositions(account)[0]?.inactive.toFixed()).toBe(apt(30).toFixed())
  expect(await run({ mode: 'withdraw', ...all })).toMatchObject({ type: 'WITHDRAW' })
  expect(getStakingPositions(account)).toEqual([])
  expect(account.spendableBalance).toEqual(account.balance)
})

test('everything can be staked or sent, and what took too long is not', async () => {
  await run({ mode: 'stake', recipient: pool, useAllAmount: true })
  expect(account.spendableBalance.gte(apt(0.05))).toBe(true)

  const patch = { recipient: friend, useAllAmount: true }
  const { transaction } = await prepare(patch)
  const late = await wallet.sign(account, transaction)
  vi.setSystemTime(Date.now() + 3_600_000)
  const sending = wallet.bridge.broadcast({ account, signedOperation: late })
  await expect(sending).rejects.toMatchObject({ name: 'TransactionExpired' })
  await run(patch)
  expect(account.spendableBalance.lt(apt(0.05))).toBe(true)
  expect(getStakingPositions(account)).toHaveLength(1)
})
