import { parseCeloTransaction } from '@celo-tools/celo-ethers-wrapper'
import { Transaction } from 'ethers'
import { afterAll, expect, test, vi } from 'vitest'
import { addPendingOperation } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCurrencyBridge } from '#core/bridges/bridge-lookup.ts'
import type { TokenAccount } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { getSignedAmount } from '#core/operations/operation-parts.ts'
import { groups } from '#sandbox/families/celo/addresses.ts'
import { findChain } from '#sandbox/families/evm/chain/find-chain.ts'
import { waitBesideRepetition } from '#sandbox/test-account.ts'
import { openTestWallet } from '#sandbox/test-wallet.ts'
import { findQuestion } from '#tests/device-questions.ts'
import type { CeloAccount } from './account.ts'
import { getActivatableVotes, getWithdrawableBalance } from './staking/staking.ts'
import { getCurrentCeloPreloadData } from './staking/validator-list.ts'
import { chooseFeeAccount, listFeeAccounts } from './transaction/fee-assets.ts'
import type { CeloTransaction } from './transaction.ts'

const recipient = '0x4E9ce36E442e55EcD9025B9a6E0D88485d628A67'
const COIN = new BigNumber(10).pow(18)
const [meadow, harbour] = groups.map(({ address }) => address)
// What was read a moment ago counts for a while: the clock never goes back.
afterAll(() => void vi.useRealTimers())

async function openCeloAccount() {
  const wallet = await openTestWallet('celo')
  const chain = await findChain('celo')
  const { bridge } = wallet
  const found = (await wallet.scan()).find(({ balance }) => balance.gt(0))
  if (!found) throw new Error('The sandbox gives the device no money')

  const user = {
    bridge,
    account: found as CeloAccount,
    stop: () => wallet.sandbox.stop(),
    device: wallet.sandbox.device,

    prepare(fields: Partial<CeloTransaction>) {
      const blank = bridge.createTransaction(user.account)
      return bridge.prepareTransaction(user.account, bridge.updateTransaction(blank, fields))
    },
    sign: (transaction: TransactionCommon) => wallet.sign(user.account, transaction),
    async check(fields: Partial<CeloTransaction>) {
      const transaction = await user.prepare(fields)
      return bridge.getTransactionStatus(user.account, transaction)
    },
    /** To the next block, which holds it. */
    async send(fields: Partial<CeloTransaction>) {
      const transaction = await user.prepare(fields)
      const status = await bridge.getTransactionStatus(user.account, transaction)
      expect(status.errors).toEqual({})
      const signedOperation = await wallet.sign(user.account, transaction)
      const { signature } = signedOperation
      const pending = await bridge.broadcast({ account: user.account, signedOperation })
      user.account = await wallet.restore(addPendingOperation(user.account, pending))
      const wait = () => user.wait(10)
      await (fields.mode ? waitBesideRepetition(() => user.check(fields), wait) : wait())
      expect(user.account.pendingOperations).toEqual([])
      const operation = user.account.operations.find(({ hash }) => hash === pending.hash)
      // The account shows the same before and after the chain has it.
      const { type, extra } = pending
      const { feeCurrencyAddress } = extra
      expect(operation).toMatchObject({
        type,
        ...(feeCurrencyAddress && { extra: { feeCurrencyAddress } }),
      })
      return { operation: operation as Operation, signature, status }
    },
    async wait(seconds: number) {
      vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + seconds * 1000 })
      await chain.mine()
      user.account = await wallet.sync(user.account)
      expect(await wallet.restore(user.account)).toEqual(user.account)
      const history = user.account.operations.map(getSignedAmount)
      expect(BigNumber.sum(0, ...history)).toEqual(user.account.balance)
    },
    token: (ticker: string) =>
      user.account.subAccounts?.find(({ token }) => token.ticker === ticker) as TokenAccount,
  }
  return user
}

test('fees are paid in CELO or in a token', async () => {
  const user = await openCeloAccount()
  expect(user.account.subAccounts?.map(({ token }) => token.ticker).sort()).toEqual([
    'USDC',
    'USDC',
    'cUSD',
  ])

  // With coins: an ordinary transaction.
  const paid = await user.send({ recipient, amount: COIN.div(4) })
  expect(Transaction.from(paid.signature)).toMatchObject({
    from: user.account.freshAddress,
    type: 2,
    chainId: 42220n,
    value: 250_000_000_000_000_000n,
  })

  // Without coins, a token can pay.
  const { id: subAccountId } = user.token('cUSD')
  const payment = await user.prepare({ recipient, amount: COIN.div(100), subAccountId })
  const everything = { ...paid.operation, hash: '', value: user.account.balance }
  const spent = { ...user.account, pendingOperations: [everything] }
  const { errors } = await user.bridge.getTransactionStatus(spent, payment)
  expect(errors).toMatchObject({ amount: { name: 'CeloFeePayableInToken' } })

  for (const ticker of ['cUSD', 'USDC']) {
    const payer = listFeeAccounts(user.account).find(({ token }) => token.ticker === ticker)
    if (!payer) throw new Error(`${ticker} pays no fees`)
    const before = user.account
    const fee = chooseFeeAccount(payer)
    user.device.configure({ answers: 'buttons' })
    const sending = user.send({ recipient, amount: COIN.div(4), ...fee })
    const shown = await findQuestion(user.device, 'Sign transaction')
    user.device.configure({ answers: { answer: 'approve', after: 0 } })
    user.device.approve()
    const { signature, operation, status } = await sending
    expect(parseCeloTransaction(signature)).toMatchObject({
      from: user.account.freshAddress,
      type: 0x7b,
      feeCurrency: expect.stringMatching(new RegExp(fee.feeCurrency ?? '', 'i')),
    })
    expect(status).toMatchObject({ feeCurrencyAccountId: payer.id, totalSpent: COIN.div(4) })
    const fees = status.estimatedFees.shiftedBy(-(payer.token.units[0]?.magnitude ?? 0))
    expect(shown).toContain(`Max fees: ${fees.toFixed()} ${ticker}`)
    expect(operation.value).toEqual(COIN.div(4))
    expect(user.account.balance).toEqual(before.balance.minus(COIN.div(4)))
    const after = user.account.subAccounts?.find(({ id }) => id === payer.id)
    const cost = payer.balance.minus(after?.balance ?? 0)
    expect(cost.gt(0) && cost.lte(status.estimatedFees)).toBe(true)
    expect(BigNumber.sum(...(after?.operations ?? []).map(getSignedAmount))).toEqual(after?.balance)
  }

  // A token that pays for its own transfer: the fee comes off.
  const dollars = user.token('cUSD')
  const all = {
    recipient,
    subAccountId: dollars.id,
    useAllAmount: true,
    ...chooseFeeAccount(dollars),
  }
  const { status } = await user.send(all)
  expect(status.amount.plus(status.estimatedFees)).toEqual(dollars.balance)
  expect(user.token('cUSD').balance.lt(status.estimatedFees)).toBe(true)
  await user.stop()
})

test('the wallet lists whom to vote for, and keeps the list', async () => {
  const user = await openCeloAccount()
  const { currency } = user.account
  const { preload, hydrate } = await getCurrencyBridge(currency)
  hydrate?.(JSON.parse(JSON.stringify(await preload?.(currency))), currency)
  const { validatorGroups } = getCurrentCeloPreloadData()
  expect(validatorGroups.map(({ name }) => name)).toEqual([
    'Blue Harbour',
    'Green Meadow',
    groups[2]?.address,
  ])
  expect(validatorGroups[0]?.votes).toEqual(COIN.times(450_000))
  await user.stop()
})

test('CELO is locked, votes, and comes back', async () => {
  const user = await openCeloAccount()
  const { balance } = user.account
  expect(user.account.celoResources).toMatchObject({ registrationStatus: false, votes: [] })
  const isDone = { errors: { amount: { name: 'AlreadyDone' } } }
  await user.send({ mode: 'register' })
  expect(await user.check({ mode: 'register' })).toMatchObject(isDone)
  expect(user.account.celoResources).toMatchObject({ registrationStatus: true })

  const lock = await user.send({ mode: 'lock', amount: COIN })
  // The contract is asked once more before the signature, which holds the fee that was shown all the same.
  const { gasLimit, maxFeePerGas } = Transaction.from(lock.signature)
  expect(String(gasLimit * (maxFeePerGas ?? 0n))).toBe(lock.status.estimatedFees.toFixed())
  const shown = await user.prepare({ mode: 'lock', amount: COIN })
  const tooCheap = { ...shown, gasLimit: new BigNumber(9000) }
  await expect(user.sign(tooCheap)).rejects.toThrow('ReviewedPaymentChanged')
  const unprepared = { ...shown, fees: null }
  await expect(user.sign(unprepared)).rejects.toThrow('FeeNotLoaded')
  // While that was on its way, it could not be spent, either.
  const half = { ...lock.operation, hash: '', value: COIN.div(2) }
  const waiting = { ...user.account, pendingOperations: [half] }
  const [most, mostWaiting] = await Promise.all(
    [user.account, waiting].map(account => user.bridge.estimateMaxSpendable({ account })),
  )
  expect(most?.minus(mostWaiting ?? 0)).toEqual(half.value)
  const { spendableBalance } = user.account
  expect(user.account.balance.minus(spendableBalance)).toEqual(COIN)
  expect(balance.minus(user.account.balance).lt(COIN.div(10))).toBe(true)

  const tooMuch = await user.check({ mode: 'vote', recipient: harbour, amount: COIN.times(2) })
  expect(tooMuch.errors).toMatchObject({ amount: { name: 'NotEnoughBalance' } })
  // Votes can be activated in the next period, which begins with the minute.
  await user.wait(60 - ((Date.now() / 1000) % 60))
  await user.send({ mode: 'vote', recipient: meadow, amount: COIN.div(4) })
  const beyond = { mode: 'vote', recipient: harbour, amount: COIN.times(600_000) } as const
  await expect(user.prepare(beyond)).rejects.toMatchObject({ name: 'CeloGroupFull' })
  const vote = await user.send({ mode: 'vote', recipient: harbour, useAllAmount: true })
  expect(vote.operation.recipients).toEqual([harbour])
  expect(user.account.celoResources?.votes).toMatchObject([
    { validatorGroup: meadow, amount: COIN.div(4), type: 'pending', activatable: false },
    { validatorGroup: harbour, amount: COIN.times(0.75), type: 'pending' },
  ])

  await user.wait(60)
  expect(getActivatableVotes(user.account)).toHaveLength(2)
  await user.send({ mode: 'activate', recipient: harbour })
  expect(await user.check({ mode: 'activate', recipient: harbour })).toMatchObject(isDone)
  const { operation } = await user.send({
    mode: 'revoke',
    recipient: harbour,
    index: 1,
    amount: COIN.div(2),
  })
  expect(operation.extra).toMatchObject({ celoOperationValue: COIN.div(2) })
  await user.send({ mode: 'revoke', recipient: meadow, index: 0, useAllAmount: true })
  expect(user.account.celoResources).toMatchObject({
    nonvotingLockedBalance: COIN.times(0.75),
    votes: [{ validatorGroup: harbour, type: 'active', amount: COIN.div(4) }],
  })

  // Nobody chooses what pays here: without free coins, a token does.
  await user.send({ recipient, useAllAmount: true })
  const unlocked = await user.send({ mode: 'unlock', useAllAmount: true })
  expect(unlocked.operation.extra).toMatchObject({ feeCurrencyAddress: expect.any(String) })
  await expect(user.prepare({ mode: 'withdraw' })).rejects.toMatchObject({
    name: 'CeloWithdrawalUnavailable',
  })
  // The contract would refuse it: the wallet says why, and still names a fee.
  const { errors, estimatedFees } = await user.check({ mode: 'unlock', amount: COIN })
  expect(errors).toMatchObject({ amount: { name: 'NotEnoughBalance' } })
  expect(estimatedFees.gt(0)).toBe(true)
  await user.wait(130)
  expect(getWithdrawableBalance(user.account)).toEqual(COIN.times(0.75))
  await user.send({ mode: 'withdraw', index: 0 })
  expect(user.account.balance.minus(user.account.spendableBalance)).toEqual(COIN.div(4))
  await user.stop()
})
