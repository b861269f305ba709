import { expect, onTestFinished, vi } from 'vitest'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { setPaymentBook } from '#core/bridges/sending.ts'
import type { Account } from '#core/model/account.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'
import type { Operation } from '#core/model/operation.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import { sumOperations, type TestWallet } from './test-wallet.ts'

type Options<Found> = {
  /** What the balance holds and the history does not tell yet, such as rewards. */
  getUntold?(account: Found): BigNumber | undefined
}

let latestTime = 0

/** Until the test ends, only the test moves the clock. It never goes back: the chains remember. */
export function holdClock(): void {
  vi.useFakeTimers({ toFake: ['Date'], now: Math.max(Date.now(), latestTime) + 60_000 })
  onTestFinished(() => {
    latestTime = Date.now()
    vi.useRealTimers()
  })
}

/**
 * What can be done once more before the chain has told of the first time must be possible afterwards, too:
 * else it costs a fee for nothing. What cannot says why, and not that its fee is still unknown.
 */
export async function waitBesideRepetition(
  prepareAgain: () => Promise<Pick<TransactionStatus, 'errors'>>,
  wait: () => Promise<unknown>,
): Promise<void> {
  const names = Object.values((await prepareAgain()).errors).map(({ name }) => name)
  expect(names).not.toContain('FeeNotLoaded')
  await wait()
  if (names.length === 0) expect((await prepareAgain()).errors).toEqual({})
}

/** Whoever does it a second time would pay a fee for nothing. */
const isDoneOnce = ({ mode, amount }: { mode: unknown; amount?: BigNumber }): boolean =>
  !amount && !/reward|extend|vote|nominate|chill/i.test(String(mode))

const followed = new Map<string, { account: Account }>()

/**
 * For tests: one account of a test wallet through all that its user does. The clock must be held: by it the
 * chain makes its blocks.
 */
export function followAccount<
  Transaction extends TransactionCommon = GenericTransaction,
  Found extends Account = Account,
>(wallet: TestWallet, found: Found | undefined, { getUntold }: Options<Found> = {}) {
  if (!found) throw new Error('The device has no such account')
  const { bridge } = wallet
  const user = {
    ...wallet,
    /** The latest. */
    account: found,

    async prepare(patch: Partial<Transaction>) {
      const blank = bridge.createTransaction(user.account)
      const draft = bridge.updateTransaction(blank, patch)
      const transaction = await bridge.prepareTransaction(user.account, draft)
      const status = await bridge.getTransactionStatus(user.account, transaction)
      return { transaction, ...status }
    },
    /** Their names, by field. */
    async findErrors(patch: Partial<Transaction>): Promise<Record<string, string>> {
      const { errors } = await user.prepare(patch)
      return Object.fromEntries(Object.entries(errors).map(([field, { name }]) => [field, name]))
    },
    send: async (patch: Partial<Transaction>): Promise<Operation> => pay(await user.prepare(patch)),
    /** Until the chain has gone on, and the account knows of it. */
    async wait(milliseconds = 20_000): Promise<void> {
      vi.setSystemTime(Date.now() + milliseconds)
      user.account = (await wallet.restore(await wallet.sync(user.account))) as Found
      const told = sumOperations(user.account).plus(getUntold?.(user.account) ?? 0)
      expect(told.toFixed()).toBe(user.account.balance.toFixed())
    },
    /** Sends and waits. What waited and what the chain tells must be the same. */
    async run(patch: Partial<Transaction>) {
      const reviewed = await user.prepare(patch)
      const { hash, type } = await pay(reviewed)
      if ('mode' in patch) {
        await waitBesideRepetition(() => user.prepare(patch), user.wait)
        if (isDoneOnce(patch)) expect(await user.findErrors(patch)).not.toEqual({})
      } else await user.wait()
      expect(user.account.pendingOperations).toEqual([])
      const operations = user.account.operations.filter(one => one.hash === hash)
      const operation = operations.find(one => one.type === type) as Operation
      expect(operation).toMatchObject({ hasFailed: false })
      return { ...reviewed, operation, operations }
    },
    /** The same, and gives the account as it is afterwards. */
    async settle(patch: Partial<Transaction>): Promise<Found> {
      await user.run(patch)
      return user.account
    },
  }

  async function pay({ transaction, errors }: Awaited<ReturnType<typeof user.prepare>>) {
    expect(errors).toEqual({})
    const signedOperation = await wallet.sign(user.account, transaction)
    return bridge.broadcast({ account: user.account, signedOperation })
  }

  followed.set(found.id, user)
  setPaymentBook({
    findAccount: id => followed.get(id)?.account,
    write: async (id, change) => {
      const owner = followed.get(id)
      if (owner) owner.account = change(owner.account)
    },
  })
  return user
}
