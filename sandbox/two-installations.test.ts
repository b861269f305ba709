import { lastValueFrom } from 'rxjs'
import { expect, onTestFinished, test, vi } from 'vitest'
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
  const own = { account, lost: [] as Operation[] }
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
    async sync(): Promise<void> {
      open()
      const host = {
        findAccount,
        updateAccountWithUpdater: change,
        hydrateCurrency: async () => undefined,
        prepareCurrency: async () => undefined,
        getBlacklistedTokenIds: () => undefined,
        onSendingSettled: (_: Account, { lost }: { lost: Operation[] }) => own.lost.push(...lost),
      }
      await lastValueFrom(syncAccount(host, own.account.id), { defaultValue: undefined })
    },
  }
}

test('of two payments that are signed at once, the chain makes one, and who misses the other hears of it', async () => {
  holdClock()
  const wallet = await openTestWallet('bitcoin')
  onTestFinished(async () => {
    setPaymentBook({ findAccount: () => undefined, write: async () => undefined })
    await wallet.sandbox.stop()
  })
  const accounts = await wallet.scan()
  const account = accounts.find(({ balance }) => balance.gt(0)) as Account
  const [friend, shop] = accounts.filter(({ balance }) => balance.isZero()) as [Account, Account]
  const [computer, phone] = [install(wallet, account), install(wallet, account)]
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
  const { lost } = computer.own
  expect(lost).toMatchObject([{ hash: displaced.hash, recipients: [friend.freshAddress] }])
  expect(phone.own.lost).toEqual([])
  for (const { own } of [computer, phone]) {
    expect(own.account.pendingOperations).toEqual([])
    expect(own.account.operations[0]).toMatchObject({ hash: made.hash, type: 'OUT' })
    expect(own.account.balance).toEqual(account.balance.minus(made.value))
  }
})
