import { normalizeStructTag } from '@mysten/sui/utils'
import { afterEach, expect, test, vi } from 'vitest'
import type { SuiTransaction } from '#coins/sui/transaction.ts'
import { listTokenAccounts } from '#core/accounts/account-parts.ts'
import { addPendingOperation } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import { waitBesideRepetition } from '../../test-account.ts'
import { openTestWallet, sumOperations } from '../../test-wallet.ts'
import { chain, friend, owner } from '../sui.ts'
import { pools } from './staking-pools.ts'
import { bridgedUsdc, usdc as dearUsdc } from './tokens.ts'

afterEach(() => vi.useRealTimers())

const sui = (amount: number) => new BigNumber(amount).shiftedBy(9)
const worthless = normalizeStructTag(bridgedUsdc.contractAddress)
const dear = normalizeStructTag(dearUsdc.contractAddress)
const nord = pools[1]?.validator ?? ''

async function openAccounts() {
  const wallet = await openTestWallet('sui')
  const accounts = await wallet.scan()

  const { bridge } = wallet
  async function check(account: Account, patch: Partial<SuiTransaction>) {
    const draft = bridge.updateTransaction(bridge.createTransaction(account), patch)
    const transaction = await bridge.prepareTransaction(account, draft)
    const { errors } = await bridge.getTransactionStatus(account, transaction)
    return { transaction, errors }
  }
  /** Until the chain has confirmed it. */
  async function send(account: Account, patch: Partial<SuiTransaction>): Promise<Account> {
    const { transaction, errors } = await check(account, patch)
    expect(errors).toEqual({})
    const signedOperation = await wallet.sign(account, transaction)
    const operation = await bridge.broadcast({ account, signedOperation })
    let latest = addPendingOperation(account, operation)
    const wait = async () => {
      chain.close()
      latest = await wallet.restore(await wallet.sync(latest))
    }
    await (patch.mode ? waitBesideRepetition(() => check(latest, patch), wait) : wait())
    return latest
  }
  return { wallet, accounts, send }
}

/** The history tells how each balance came about. */
function expectComplete(account: Pick<Account, 'balance' | 'operations'>) {
  expect(sumOperations(account)).toEqual(account.balance)
}

test('a token is sent; another one with its ticker keeps a history of its own', async () => {
  chain.pay(owner, { type: normalizeStructTag(bridgedUsdc.contractAddress), value: 40_000_000n })
  chain.close()
  const { wallet, accounts, send } = await openAccounts()
  const account = accounts[0] as Account
  const [usdc, bridged] = listTokenAccounts(account)
  expect([usdc?.balance, bridged?.balance]).toEqual([250e6, 40e6].map(one => new BigNumber(one)))

  // The fee is known before the amount is.
  const { bridge } = wallet
  const payment = { subAccountId: usdc?.id ?? '', recipient: friend }
  const draft = bridge.updateTransaction(bridge.createTransaction(account), payment)
  expect(await bridge.prepareTransaction(account, draft)).toHaveProperty('fees')

  const amount = new BigNumber(60e6)
  const synced = await send(account, { ...payment, amount })
  const [after, other] = listTokenAccounts(synced)
  expect(after?.operations[0]).toMatchObject({ type: 'OUT', value: amount, recipients: [friend] })
  expect(other?.operations).toHaveLength(1)
  expect(synced.operations[0]).toMatchObject({ type: 'FEES' })
  for (const one of [synced, ...listTokenAccounts(synced)]) expectComplete(one)
  await wallet.sandbox.stop()
})

test('a node that names the coin objects of a dearer token gets no signature', async () => {
  chain.pay(owner, { type: worthless, value: 90_000_000n })
  chain.close()
  const { wallet, accounts } = await openAccounts()
  const account = accounts[0] as Account
  const sent = listTokenAccounts(account).find(({ token }) => token.id === bridgedUsdc.id)
  const holdings = chain.getHoldings()
  const { list } = holdings
  holdings.list = (who, type) => list(who, type === worthless ? dear : type)

  const payment = { subAccountId: sent?.id ?? '', recipient: friend, amount: new BigNumber(10e6) }
  const draft = wallet.bridge.updateTransaction(wallet.bridge.createTransaction(account), payment)
  const transaction = await wallet.bridge.prepareTransaction(account, draft)
  await expect(wallet.sign(account, transaction)).rejects.toThrow('UntrueChainData')
  holdings.list = list
  await expect(wallet.sign(account, transaction)).resolves.toBeTruthy()
  await wallet.sandbox.stop()
})

test('SUI is staked, earns, and comes back in part and whole', async () => {
  const { wallet, accounts, send } = await openAccounts()
  const start = accounts[0] as Account
  const staked = await send(start, { mode: 'delegate', recipient: nord, amount: sui(10) })
  expect(staked.operations[0]).toMatchObject({
    type: 'DELEGATE',
    extra: { validatorAddress: nord, stakedAmount: '10000000000' },
  })
  expect(staked.stakingResources?.delegations).toMatchObject([
    { validatorName: 'Nord Stake', amount: sui(10), status: 'activating' },
  ])
  expectComplete(staked)

  for (let epoch = 0; epoch < 30; epoch++) chain.startEpoch()
  const earning = await wallet.sync(staked)
  const [stake] = earning.stakingResources?.delegations ?? []
  expect(stake?.status).toBe('bonded')
  expect(stake?.pendingRewards.gt(0)).toBe(true)

  const stakedSuiId = stake?.positionId ?? ''
  const part = await send(earning, { mode: 'undelegate', stakedSuiId, amount: sui(4) })
  expect(part.stakingResources?.delegations).toMatchObject([{ amount: sui(6) }])
  expect(part.operations[0]).toMatchObject({ type: 'UNDELEGATE' })
  expect(part.operations[0]?.value.lt(sui(-4))).toBe(true)

  const poor = await send(part, { useAllAmount: true, recipient: friend })
  expect(poor.spendableBalance.lt(sui(0.1))).toBe(true)
  const whole = await send(poor, { mode: 'undelegate', stakedSuiId, useAllAmount: true })
  expect(whole.stakingResources?.delegations).toEqual([])
  expectComplete(whole)
  await wallet.sandbox.stop()
})

test('an address of another chain is refused, whatever it would cost', async () => {
  const { wallet, accounts } = await openAccounts()
  const account = accounts[0] as Account
  const recipient = 'GjJyeC1r2RgkuoCWMyPYkCWSGSGLcz266EaAkLA27AhL'
  const transaction = await wallet.prepare(account, { recipient, amount: sui(1) })
  const { errors } = await wallet.bridge.getTransactionStatus(account, transaction)
  expect(errors).toMatchObject({ recipient: { name: 'InvalidAddress' } })
  await wallet.sandbox.stop()
})

test('everything is sent, also from funds outside of coin objects', async () => {
  const { wallet, accounts, send } = await openAccounts()
  for (const account of accounts.slice(0, 2)) {
    const synced = await send(account, { useAllAmount: true, recipient: friend })
    // What remains is gas that was set aside and not used.
    expect(synced.balance.lt(sui(0.01))).toBe(true)
    expectComplete(synced)
  }
  await wallet.sandbox.stop()
})
