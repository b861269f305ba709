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
import { followAccount } from '../../test-account.ts'
import { openTestWallet } from '../../test-wallet.ts'
import { friend, pools } from '../aptos.ts'
import { getNextUnlock } from './state.ts'
import { cake, usdc } from './tokens.ts'

let user: ReturnType<typeof followAccount<AptosTransaction>>

beforeAll(async () => {
  // The pools begin a new period now, and what is unlocked waits for its end.
  vi.useFakeTimers({ toFake: ['Date'], now: (getNextUnlock() + 1) * 1000 })
  const wallet = await openTestWallet('aptos')
  user = followAccount(wallet, (await wallet.scan())[0])
})
afterAll(async () => {
  await user.sandbox.stop()
  vi.useRealTimers()
})

const apt = (amount: number) => new BigNumber(amount).shiftedBy(8)
const pool = pools[0]?.address ?? ''

const run = async (patch: Partial<AptosTransaction>) => (await user.run(patch)).operation

test('the chain’s own library reads what was signed, and names the account', async () => {
  const key = new Ed25519PublicKey(user.account.xpub ?? '')
  expect(key.authKey().derivedAddress().toStringLong()).toBe(user.account.freshAddress)

  const payment = await user.prepare({ recipient: friend, amount: apt(1) })
  const { signature } = await user.sign(user.account, payment.transaction)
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
    const find = () => user.account.subAccounts?.find(one => one.token.id === token.id)
    expect(find()?.balance.toNumber()).toBe(before)
    const patch = { subAccountId: find()?.id ?? null, amount: new BigNumber(amount) }
    const operation = await run({ ...patch, recipient: friend })
    expect(operation).toMatchObject({ type: 'FEES', recipients: [friend] })
    expect(operation.subOperations).toMatchObject([{ type: 'OUT', recipients: [friend] }])
    expect(find()?.balance.toNumber()).toBe(before - amount)
  }
})

test('what is about to be staked cannot be sent; once it is lost, its number is free', async () => {
  const { transaction } = await user.prepare({ mode: 'stake', recipient: pool, amount: apt(100) })
  const { operation } = await user.sign(user.account, transaction)
  const { spendableBalance } = user.account
  user.account = addPendingOperation(user.account, { ...operation, hash: 'lost' })
  const most = await user.bridge.estimateMaxSpendable({ account: user.account })
  expect(most.lt(spendableBalance.minus(apt(100)))).toBe(true)

  await user.wait(11 * 60_000)
  expect(user.account.pendingOperations).toHaveLength(1)
  expect(await run({ recipient: friend, amount: apt(1) })).toMatchObject({ type: 'OUT' })
})

test('a stake starts, ends, starts again and comes back', async () => {
  const { errors } = await user.prepare({ mode: 'stake', recipient: pool, amount: apt(10) })
  expect(errors.amount).toMatchObject({
    name: 'StakeBelowMinimum',
    minimumAmount: expect.stringMatching(/^11\sAPT$/),
  })

  const { balance } = user.account
  const staked = await run({ mode: 'stake', recipient: pool, amount: apt(30) })
  expect(staked).toMatchObject({ type: 'STAKE', recipients: [pool] })
  expect(user.account.balance.toFixed()).toBe(balance.minus(staked.fee).toFixed())
  expect(user.account.spendableBalance.lt(balance.minus(apt(30)))).toBe(true)

  const all = { recipient: pool, useAllAmount: true }
  const unlocked = { recipient: pool, amount: apt(12) }
  expect(await run({ mode: 'unstake', ...unlocked })).toMatchObject({ type: 'UNSTAKE' })
  expect(await run({ mode: 'restake', ...all })).toMatchObject({ type: 'STAKE' })
  await run({ mode: 'unstake', ...all })
  const [position] = getStakingPositions(user.account)
  expect(position?.pendingInactive.toFixed()).toBe(apt(30).toFixed())

  await user.wait(3_600_000)
  expect(getStakingPositions(user.account)[0]?.inactive.toFixed()).toBe(apt(30).toFixed())
  expect(await run({ mode: 'withdraw', ...all })).toMatchObject({ type: 'WITHDRAW' })
  expect(getStakingPositions(user.account)).toEqual([])
  expect(user.account.spendableBalance).toEqual(user.account.balance)
})

test('what is staked while the account is read counts once, before the indexer has the pool', async () => {
  const { transaction } = await user.prepare({ mode: 'stake', recipient: pool, amount: apt(30) })
  const signedOperation = await user.sign(user.account, transaction)
  const { fetch } = globalThis
  let sending: Promise<unknown> | undefined
  vi.stubGlobal('fetch', async (url: string, request?: RequestInit) => {
    const asked = await new Response(request?.body).text()
    if (!asked.includes('delegator_address')) return fetch(url, request)
    sending ??= user.bridge.broadcast({ account: user.account, signedOperation }).then(() => {
      vi.setSystemTime(Date.now() + 20_000)
    })
    await sending
    return Response.json({ data: { current_delegator_balances: [] } })
  })
  const { balance } = await user.sync(user.account)
  vi.unstubAllGlobals()
  expect(user.account.balance.minus(balance).lt(apt(0.01))).toBe(true)
  expect(balance.lt(user.account.balance)).toBe(true)
  await user.wait()
})

test('everything can be staked or sent, and what took too long is not', async () => {
  await run({ mode: 'stake', recipient: pool, useAllAmount: true })
  expect(user.account.spendableBalance.gte(apt(0.05))).toBe(true)

  const patch = { recipient: friend, useAllAmount: true }
  const { transaction } = await user.prepare(patch)
  const late = await user.sign(user.account, transaction)
  vi.setSystemTime(Date.now() + 3_600_000)
  const sending = user.bridge.broadcast({ account: user.account, signedOperation: late })
  await expect(sending).rejects.toMatchObject({ name: 'TransactionExpired' })
  await run(patch)
  expect(user.account.spendableBalance.lt(apt(0.05))).toBe(true)
  expect(getStakingPositions(user.account)).toHaveLength(1)
})
