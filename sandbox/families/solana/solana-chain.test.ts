import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import type { SolanaOperationExtra } from '#coins/solana/account.ts'
import { getPositionActions, getSortedPositions } from '#coins/solana/staking/positions.ts'
import { solanaTransactionIntents as intents } from '#coins/solana/transaction/transaction-intents.ts'
import type { SolanaTransaction } from '#coins/solana/transaction.ts'
import { encodeTokenAccountId } from '#core/accounts/account-id.ts'
import { addPendingOperation } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { getSignedAmount } from '#core/operations/operation-parts.ts'
import { openTestWallet } from '../../test-wallet.ts'
import { friend, openMachine } from '../solana.ts'
import { getValidator } from './start-chain.ts'
import { bonk, toll, usdc } from './tokens.ts'

let wallet: Awaited<ReturnType<typeof openTestWallet>>
let account: Account

beforeAll(async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  wallet = await openTestWallet('solana')
  account = (await wallet.scan())[0] as Account
})
afterAll(async () => {
  await wallet.sandbox.stop()
  vi.useRealTimers()
})

/** Signs, sends and syncs. What waited and what the chain lists must tell the same. */
async function run(patch: Partial<SolanaTransaction>): Promise<Operation> {
  const blank = wallet.bridge.createTransaction(account)
  const draft = wallet.bridge.updateTransaction(blank, patch)
  const transaction = await wallet.bridge.prepareTransaction(account, draft)
  const { errors } = await wallet.bridge.getTransactionStatus(account, transaction)
  expect(errors).toEqual({})
  const signedOperation = await wallet.sign(account, transaction)
  const pending = await wallet.bridge.broadcast({ account, signedOperation })
  vi.setSystemTime(Date.now() + 30_000)
  account = await wallet.restore(await wallet.sync(addPendingOperation(account, pending)))
  expect(account.pendingOperations).toEqual([])
  const history = BigNumber.sum(...account.operations.map(getSignedAmount))
  expect(history.toFixed()).toBe(account.balance.toFixed())
  const found = account.operations.find(({ hash }) => hash === pending.hash) as Operation
  expect(summarise(found)).toEqual(summarise(pending))
  return found
}

function summarise({ type, value, extra, subOperations = [] }: Operation): string[] {
  const { validator, amount } = (extra as SolanaOperationExtra).stake ?? {}
  return [type, value, validator, amount, ...subOperations.map(part => part.value)].map(String)
}

const tokenAccountOf = (token: typeof usdc) =>
  account.subAccounts?.find(subAccount => subAccount.token.id === token.id)
const positions = () => getSortedPositions(account.stakingResources)

test('tokens reach a wallet that never had any, and their issuer keeps its part', async () => {
  const sent = [
    [usdc, 100_000_000, 250_000_000, 150_000_000],
    // 1 % on top of 100.00, and the chain refuses every other figure.
    [toll, 10_000, 99_500, 89_398],
  ] as const
  for (const [token, amount, before, after] of sent) {
    const { id, balance } = tokenAccountOf(token) ?? {}
    expect(balance?.toNumber()).toBe(before)
    const patch = { recipient: friend, subAccountId: id, amount: new BigNumber(amount) }
    const operation = await run(patch as Partial<SolanaTransaction>)
    expect(operation.subOperations).toMatchObject([{ type: 'OUT', recipients: [friend] }])
    expect(tokenAccountOf(token)?.balance.toNumber()).toBe(after)
  }
})

test('a stake starts, is split, ends and comes back', async () => {
  const validator = await getValidator()
  const { balance } = account
  await run(intents.stakeIntent(validator, new BigNumber(3e9)))
  expect(positions()).toMatchObject([{ status: 'activating', validatorAddress: validator }])
  expect(account.balance.gt(balance.minus(1e5))).toBe(true)
  expect(account.spendableBalance.lt(balance.minus(3e9))).toBe(true)

  const whole = positions()[0]?.positionId ?? ''
  await run(intents.splitIntent(whole, new BigNumber(1e9)))
  expect(positions().map(({ amount }) => amount.toNumber())).toEqual([2e9, 1e9])

  await run(intents.undelegateIntent(whole))
  const ended = positions().find(({ positionId }) => positionId === whole)
  expect(ended && getPositionActions(ended)).toEqual(['withdraw', 'activate'])
  const again = await run(intents.delegateIntent(whole, validator))
  expect(again.extra).toMatchObject({ stake: { address: whole, validator } })
  await run(intents.undelegateIntent(whole))
  await run(intents.unstakeIntent(whole, new BigNumber(2e9)))
  expect(positions()).toHaveLength(1)
})

test('what is staked while the account is read is neither lost nor counted twice', async () => {
  const { balance } = account
  const draft = intents.stakeIntent(await getValidator(), new BigNumber(2e9))
  const blank = wallet.bridge.updateTransaction(wallet.bridge.createTransaction(account), draft)
  const transaction = await wallet.bridge.prepareTransaction(account, blank)
  const signedOperation = await wallet.sign(account, transaction)
  const { fetch } = globalThis
  let sending: Promise<Operation> | undefined
  vi.stubGlobal('fetch', async (url: string, request?: RequestInit) => {
    const asked = await new Response(request?.body).text()
    if (asked.includes('getProgramAccounts')) {
      sending ??= wallet.bridge.broadcast({ account, signedOperation })
      await sending
    }
    return fetch(url, request)
  })
  const { balance: latest } = await wallet.sync(account)
  vi.unstubAllGlobals()
  expect(balance.minus(latest).toNumber()).toBe(5000)
  vi.setSystemTime(Date.now() + 30_000)
  account = await wallet.sync(account)
})

test('an account opens itself for a token before any comes', async () => {
  await run(intents.optInIntent(encodeTokenAccountId(account.id, bonk)))
  expect(tokenAccountOf(bonk)?.balance.toNumber()).toBe(0)
})

test('others may be allowed to spend tokens, until they are not any more', async () => {
  const subAccountId = tokenAccountOf(usdc)?.id ?? ''
  const approved = await run(intents.approveIntent(subAccountId, friend, new BigNumber(7)))
  expect(approved.type).toBe('FEES')
  await run(intents.revokeIntent(subAccountId))
  expect(tokenAccountOf(usdc)?.balance.toNumber()).toBe(150_000_000)
})

test('everything can be sent, and what took too long is not', async () => {
  const patch = { recipient: friend, useAllAmount: true }
  const blank = wallet.bridge.updateTransaction(wallet.bridge.createTransaction(account), patch)
  const transaction = await wallet.bridge.prepareTransaction(account, blank)
  const late = await wallet.sign(account, transaction)
  vi.setSystemTime(Date.now() + 120_000)
  const sending = wallet.bridge.broadcast({ account, signedOperation: late })
  await expect(sending).rejects.toMatchObject({ name: 'TransactionExpired' })
  await run(patch)
  expect(account.spendableBalance.toNumber()).toBe(0)
  expect((await openMachine()).getBlockHeight()).toBeLessThan(account.blockHeight)
})
