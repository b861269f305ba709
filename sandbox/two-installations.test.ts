import { lastValueFrom } from 'rxjs'
import { expect, onTestFinished, test, vi } from 'vitest'
import { addPendingOperation, listAwaited } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { setPaymentBook } from '#core/bridges/sending.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import type { SignedOperation } from '#core/model/sign-events.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { syncAccount } from '#core/sync/sync-account.ts'
import { holdClock } from './test-account.ts'
import { openTestWallet, type TestWallet } from './test-wallet.ts'

/** One of several that have the same words. */
function install(wallet: TestWallet, account: Account) {
  const own = { account }
  const change = (_id: string, update: (account: Account) => Account) => {
    own.account = update(own.account)
  }
  const findAccount = () => own.account
  /** Each has a store of its own. */
  const open = () =>
    setPaymentBook({ findAccount, write: async (...changes) => change(...changes) })
  return {
    own,
    async sign(payment: Partial<TransactionCommon>): Promise<SignedOperation> {
      open()
      const blank = wallet.bridge.createTransaction(own.account)
      const draft = wallet.bridge.updateTransaction(blank, payment)
      return wallet.sign(own.account, await wallet.bridge.prepareTransaction(own.account, draft))
    },
    send(signedOperation: SignedOperation): Promise<Operation> {
      open()
      return wallet.bridge.broadcast({ account: own.account, signedOperation })
    },
    /** The wallet ends before it leaves. */
    async endBefore(signedOperation: SignedOperation): Promise<Operation> {
      const named = await wallet.bridge.nameSent({ account: own.account, signedOperation })
      const { signature } = signedOperation
      const sending = { since: Date.now(), signature }
      own.account = await wallet.restore(addPendingOperation(own.account, { ...named, sending }))
      return named
    },
    async sync(): Promise<void> {
      open()
      const host = {
        findAccount,
        updateAccountWithUpdater: change,
        hydrateCurrency: async () => undefined,
        prepareCurrency: async () => undefined,
        getBlacklistedTokenIds: () => undefined,
      }
      await lastValueFrom(syncAccount(host, own.account.id), { defaultValue: undefined })
    },
  }
}

async function open(currencyId: string) {
  holdClock()
  const wallet = await openTestWallet(currencyId)
  onTestFinished(async () => {
    setPaymentBook({ findAccount: () => undefined, write: async () => undefined })
    await wallet.sandbox.stop()
  })
  const accounts = await wallet.scan()
  const account = accounts.find(({ balance }) => balance.gt(0)) as Account
  return { accounts, account, computer: install(wallet, account), phone: install(wallet, account) }
}

test('of two payments that are signed at once, the chain makes one, and who misses the other hears of it', async () => {
  const { accounts, account, computer, phone } = await open('bitcoin')
  const [friend, shop] = accounts.filter(({ balance }) => balance.isZero()) as [Account, Account]
  const pay = ({ freshAddress }: Account, feesStrategy: string) => ({
    ...{ recipient: freshAddress, amount: new BigNumber(5e6), feesStrategy },
  })
  const slow = await computer.sign(pay(friend, 'slow'))
  const fast = await phone.sign(pay(shop, 'fast'))
  const displaced = await computer.send(slow)
  const made = await phone.send(fast)

  for (let minute = 0; minute < 2; minute++) {
    vi.setSystemTime(Date.now() + 60_000)
    await computer.sync()
    await phone.sync()
  }
  const notice = { hash: displaced.hash, value: displaced.value.toFixed() }
  expect(computer.own.account.paymentNotices).toMatchObject([notice])
  expect(phone.own.account.paymentNotices).toBeUndefined()
  for (const { own } of [computer, phone]) {
    expect(own.account.pendingOperations).toEqual([])
    expect(own.account.operations[0]).toMatchObject({ hash: made.hash, type: 'OUT' })
    expect(own.account.balance).toEqual(account.balance.minus(made.value))
  }
})

// Their histories name no numbers, and a payment can wait for a day or for ever.
test.each([
  ['filecoin', 'f1ulkj6hjjssczzoyjrnw2dsu7xsw3hd2nsh2vf5i'],
  ['near', 'ab'.repeat(32)],
])('on %s, who misses a payment hears of it within seven hours', async (currencyId, shop) => {
  const { accounts, account, computer, phone } = await open(currencyId)
  const amount = account.balance.div(10).integerValue()
  const friend = accounts[1]?.freshAddress ?? ''
  const { hash } = await computer.endBefore(await computer.sign({ recipient: friend, amount }))
  const wait = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000)
  wait(1)
  await phone.send(await phone.sign({ recipient: shop, amount }))
  wait(1)
  await phone.sync()

  const { own } = computer
  for (let hour = 0; hour < 3; hour++) {
    wait(60)
    await computer.sync()
    // A list can be as late, and the payment be made.
    expect(listAwaited(own.account)).toMatchObject([{ hash }])
  }
  for (let hour = 3; hour < 7; hour++) {
    expect(own.account.paymentNotices).toBeUndefined()
    wait(60)
    await computer.sync()
  }
  expect(own.account.pendingOperations).toEqual([])
  expect(own.account.paymentNotices).toMatchObject([{ hash }])
})
