// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import fc from 'fast-check'
import { StrictMode } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { delay } from '#core/async/retry.ts'
import type { Account } from '#core/model/account.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { useBridgeTransaction } from './use-bridge-transaction.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const account = makeTestAccount('0x1', { balance: new BigNumber(100) })

type Transaction = TransactionCommon & { isPrepared?: boolean; price?: number | undefined }
let price = 1

/** Answers after as many milliseconds as the amount asks for; `answer` may fail. */
function makeBridge(latency: (amount: number) => number, answer = () => {}) {
  const bridge = {
    createTransaction: () => ({ family: 'evm', amount: new BigNumber(0), recipient: '' }),
    updateTransaction: (transaction: Transaction, patch: object) => ({ ...transaction, ...patch }),
    withoutNetworkFees: (transaction: Transaction) => ({ ...transaction, price: undefined }),
    async prepareTransaction(_account: Account, transaction: Transaction) {
      await delay(latency(transaction.amount.toNumber()))
      answer()
      return { ...transaction, isPrepared: true, price: transaction.price ?? price }
    },
    async getTransactionStatus({ balance }: Account, { amount }: Transaction) {
      await delay(latency(amount.toNumber()))
      return { errors: {}, warnings: {}, estimatedFees: balance, amount, totalSpent: amount }
    },
  }
  return bridge as unknown as AccountBridge<Transaction>
}

const render = (bridge: AccountBridge<Transaction>) =>
  renderHook(() => useBridgeTransaction(bridge, () => ({ account })), { wrapper: StrictMode })
    .result

async function wait(time: number) {
  await act(() => vi.advanceTimersByTimeAsync(time))
  // What React does at the end of `act` may start something new.
  await act(() => vi.advanceTimersByTimeAsync(0))
}

const setAmount = (amount: number) => (transaction: Transaction) => ({
  ...transaction,
  amount: new BigNumber(amount),
  isPrepared: false,
})

it('never lets a slow answer take the place of a newer one', async () => {
  const latencies = fc.array(fc.nat(50), { minLength: 8, maxLength: 8 })
  const pauses = fc.array(fc.nat(60), { minLength: 1, maxLength: 7 })
  await fc.assert(
    fc.asyncProperty(latencies, pauses, async (latency, pauses) => {
      const result = render(makeBridge(amount => latency[amount] ?? 0))
      await wait(200)
      for (const [index, pause] of pauses.entries()) {
        act(() => result.current.updateTransaction(setAmount(index + 1)))
        expect(result.current.bridgePending).toBe(true)
        await wait(pause)
        const { transaction, status, bridgePending } = result.current
        expect(transaction?.amount.toNumber()).toBe(index + 1)
        if (!bridgePending) expect(status.amount).toBe(transaction?.amount)
      }
      await wait(200)
      const { transaction, status, bridgePending } = result.current
      expect([bridgePending, transaction?.isPrepared]).toEqual([false, true])
      expect(status.amount.toNumber()).toBe(pauses.length)
    }),
    { numRuns: 50 },
  )
})

it('has an error while the latest transaction cannot be checked, and tries again', async () => {
  let isOffline = true
  const answer = () => {
    if (isOffline) throw new Error('offline')
  }
  const result = render(makeBridge(() => 1, answer))
  await wait(0)
  await wait(10)
  expect(result.current).toMatchObject({
    bridgePending: false,
    bridgeError: { message: 'offline' },
  })
  // Screens that look at the status alone must not go on.
  expect(Object.keys(result.current.status.errors)).toHaveLength(1)

  act(() => result.current.updateTransaction(setAmount(1)))
  expect(result.current).toMatchObject({ bridgePending: true, bridgeError: null })
  await wait(10)
  isOffline = false
  await wait(3000)
  expect(result.current).toMatchObject({ bridgeError: null, status: { errors: {} } })
  expect(result.current.transaction?.isPrepared).toBe(true)
})

it('keeps the transaction when the account is synced, and starts another for another account', async () => {
  const result = render(makeBridge(() => 1))
  await wait(10)
  act(() => result.current.updateTransaction(setAmount(5)))
  act(() => result.current.setAccount({ ...account, balance: new BigNumber(7) }))
  await wait(10)
  expect(result.current.transaction?.amount.toNumber()).toBe(5)
  expect(result.current.status.estimatedFees.toNumber()).toBe(7)

  const token = makeTestTokenAccount(account)
  act(() => result.current.setAccount(token, account))
  expect(result.current.transaction).toBeUndefined()
  await wait(0)
  expect(result.current.transaction).toMatchObject({ subAccountId: token.id })
  expect(result.current.transaction?.amount.toNumber()).toBe(0)
})

it('takes the fees of now after a while, with a change or without', async () => {
  let isOffline = false
  const answer = () => {
    if (isOffline) throw new Error('offline')
  }
  const result = render(makeBridge(() => 5, answer))
  const refresh = () => act(async () => void result.current.refresh(new AbortController().signal))
  const change = (amount: number) => act(() => result.current.updateTransaction(setAmount(amount)))
  const read = () => {
    const { transaction, bridgePending, bridgeError } = result.current
    return [transaction?.amount.toNumber(), transaction?.price, bridgePending, bridgeError]
  }
  await wait(0)
  await wait(20)
  price = 10
  change(1)
  await wait(20)
  expect(read()).toEqual([1, 1, false, null])
  await wait(60_000)
  change(2)
  await wait(20)
  expect(read()).toEqual([2, 10, false, null])

  price = 100
  await wait(60_000)
  isOffline = true
  await refresh()
  await wait(20)
  expect(read()).toEqual([2, 10, false, null])
  isOffline = false
  await refresh()
  expect(read()).toEqual([2, 10, false, null])
  await wait(20)
  expect(read()).toEqual([2, 100, false, null])

  price = 1000
  act(() => result.current.renew())
  expect(result.current.bridgePending).toBe(true)
  await wait(20)
  expect(read()).toEqual([2, 1000, false, null])
})
