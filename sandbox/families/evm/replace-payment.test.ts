import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { addPendingOperation } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { withoutMissing } from '#core/bridges/beside-missing.ts'
import { loadCoinTransactionModule } from '#core/coin-modules/coin-module-registry.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { EditType } from '#core/model/account-bridge.ts'
import type { Operation } from '#core/model/operation.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { openTestWallet } from '../../test-wallet.ts'
import { findChain } from './chain/find-chain.ts'

const recipient = '0x000000000000000000000000000000000000dEaD'
const COIN = new BigNumber(10).pow(18)

// The chains of the sandbox confirm what has waited for a while. Here it waits for the test.
beforeEach(() => void vi.setSystemTime(Date.now()))
afterEach(() => void vi.useRealTimers())

function sentLongAgo<Holder extends AccountLike>(holder: Holder): Holder {
  const date = new Date(Date.now() - 31 * 60_000)
  return { ...holder, pendingOperations: holder.pendingOperations.map(one => ({ ...one, date })) }
}

/** An account that sends and replaces, and remembers what it has sent. */
async function openSender(currencyId: string) {
  const wallet = await openTestWallet(currencyId)
  const { bridge } = wallet
  const found = (await wallet.scan()).find(({ balance }) => balance.gt(0))
  if (!found) throw new Error('The sandbox gives the device no money')
  const chain = await findChain(currencyId)
  const sender = {
    account: found,
    chain,
    stop: () => wallet.sandbox.stop(),
    isEditable: (operation: Operation) => bridge.isEditableOperation(sender.account, operation),

    async send(transaction: TransactionCommon): Promise<Operation> {
      const { errors } = await bridge.getTransactionStatus(sender.account, transaction)
      expect(errors).toEqual({})
      const signedOperation = await wallet.sign(sender.account, transaction)
      const operation = await bridge.broadcast({ account: sender.account, signedOperation })
      sender.account = addPendingOperation(sender.account, operation)
      return operation
    },
    async pay(payment: Partial<TransactionCommon>): Promise<Operation> {
      const blank = bridge.createTransaction(sender.account)
      const filled = bridge.updateTransaction(blank, { recipient, ...payment })
      return sender.send(await bridge.prepareTransaction(sender.account, filled))
    },
    async replace(pending: Operation, editType: EditType): Promise<Operation> {
      const { account } = sender
      const { fromTransactionRaw } = await loadCoinTransactionModule('evm')
      const transaction = fromTransactionRaw(JSON.parse(JSON.stringify(pending.transactionRaw)))
      expect(sender.isEditable(pending)).toBe(true)
      const edit = { mainAccount: account, transaction }
      expect(await bridge.hasMinimumFundsToSpeedUp(edit)).toBe(true)
      expect(await bridge.hasMinimumFundsToCancel(edit)).toBe(true)
      const patch = await bridge.getEditTransactionPatch({ account, transaction, editType })
      const replacement = bridge.updateTransaction(transaction, patch)
      return sender.send(await bridge.prepareTransaction(account, replacement))
    },
    /** As if all that waits had been sent 31 minutes ago; the chain's own clock would confirm it. */
    async syncLate(): Promise<Account> {
      const { account } = sender
      vi.setSystemTime(Date.now() + 1)
      const subAccounts = account.subAccounts?.map(sentLongAgo) ?? []
      sender.account = await wallet.sync({ ...sentLongAgo(account), subAccounts })
      return sender.account
    },
    async confirm(): Promise<Account> {
      await chain.mine()
      // What a public explorer has said counts for some seconds.
      vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 10_000 })
      sender.account = await wallet.sync(sender.account)
      expect(sender.account.pendingOperations).toEqual([])
      return sender.account
    },
  }
  return sender
}

test('coins and tokens are sent, sped up and cancelled', async () => {
  const sender = await openSender('ethereum')
  // More than half of the balance: both together could not be paid.
  const slow = await sender.pay({ amount: COIN.times(2) })
  const faster = await sender.replace(slow, 'speedup')
  expect(sender.account.pendingOperations).toMatchObject([{ hash: faster.hash }])
  const { operations } = await sender.confirm()
  expect(operations[0]).toMatchObject({ hash: faster.hash, recipients: [recipient] })

  const findToken = () =>
    sender.account.subAccounts?.find(({ token: { ticker } }) => ticker === 'USDC')
  const { id, balance } = findToken() ?? {}
  const unwanted = await sender.pay({ amount: new BigNumber(5e6), subAccountId: id ?? '' })
  const nothing = await sender.replace(unwanted, 'cancel')
  expect((await sender.confirm()).operations[0]).toMatchObject({ hash: nothing.hash })
  expect(findToken()).toMatchObject({ balance, pendingOperations: [] })
  await sender.stop()
})

test('a payment that fell out of the network holds up later ones until it is sped up', async () => {
  const sender = await openSender('ethereum')
  const lost = await sender.pay({ amount: new BigNumber(1) })
  const later = await sender.pay({ amount: new BigNumber(2) })
  sender.chain.drop(lost.hash as `0x${string}`)
  await sender.chain.mine()
  const again = await sender.replace(lost, 'speedup')
  const { operations } = await sender.confirm()
  const hashes = operations.slice(0, 2).map(({ hash }) => hash)
  expect(hashes.toSorted()).toEqual([again.hash, later.hash].toSorted())
  await sender.stop()
})

test('what has come since everything was sent stays when that is sped up', async () => {
  const sender = await openSender('ethereum')
  const lost = await sender.pay({ useAllAmount: true })
  sender.chain.drop(lost.hash as `0x${string}`)
  const to = sender.account.freshAddress as `0x${string}`
  await sender.chain.pay({ to, value: 10n ** 18n })
  await sender.chain.mine()
  await sender.syncLate()
  const again = await sender.replace(lost, 'speedup')
  expect(again.value.minus(again.fee)).toEqual(lost.value.minus(lost.fee))
  await sender.confirm()
  await sender.stop()
})

test('a payment stays pending while the network holds it, however long, and leaves with it', async () => {
  const sender = await openSender('ethereum')
  const subAccountId = sender.account.subAccounts?.find(({ balance }) => balance.gt(0))?.id ?? ''
  const slow = await sender.pay({ amount: new BigNumber(1), subAccountId })
  const findWaiting = ({ pendingOperations, subAccounts = [] }: Account) =>
    [pendingOperations, ...subAccounts.map(one => one.pendingOperations)].flat()
  expect(findWaiting(await sender.syncLate()).map(({ hash }) => hash)).toEqual([
    slow.hash,
    slow.hash,
  ])
  const faster = await sender.replace(slow, 'speedup')
  sender.chain.drop(faster.hash as `0x${string}`)
  expect(findWaiting(withoutMissing(await sender.syncLate()))).toEqual([])

  const [missing] = sender.account.pendingOperations as [Operation]
  expect(sender.isEditable(missing)).toBe(true)
  // With the same number: faster, the missing one would take its place.
  await sender.pay({ amount: new BigNumber(1), recipient: `0x${'1'.repeat(40)}` })
  expect(sender.account.pendingOperations).toHaveLength(2)
  expect(sender.isEditable(missing)).toBe(false)
  await sender.stop()
})

test('of two forgotten payments, the first is paid again before the second', async () => {
  const sender = await openSender('ethereum')
  const amount = new BigNumber(1)
  const first = { amount, recipient: `0x${'1'.repeat(40)}` }
  const second = { amount, recipient: `0x${'2'.repeat(40)}` }
  for (const payment of [first, second]) {
    const { hash } = await sender.pay(payment)
    sender.chain.drop(hash as `0x${string}`)
  }
  await sender.syncLate()
  // It would take the first one's number. A node that still has the old one could then make that, too.
  await expect(sender.pay(second)).rejects.toThrow('PreviousTransactionPending')
  await sender.pay(first)
  await sender.pay(second)
  expect(sender.account.pendingOperations).toMatchObject([
    { recipients: [second.recipient] },
    { recipients: [first.recipient] },
  ])
  await sender.stop()
})

test.each(['monad', 'base'])('%s: everything can be sent, and hardly anything stays', async id => {
  const sender = await openSender(id)
  await sender.pay({ useAllAmount: true })
  const { balance } = await sender.confirm()
  expect(balance.lt(COIN.div(100))).toBe(true)
  await sender.stop()
})
