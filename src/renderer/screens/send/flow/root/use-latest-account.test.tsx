// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { PreviousTransactionPending } from '#core/errors/coin-errors.ts'
import { SyncQueueContext } from '#core/sync/bridge-sync.tsx'
import type { SyncQueue } from '#core/sync/sync-queue.ts'
import { accountsLoaded } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { useLatestAccount } from './use-latest-account.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

it('asks for balance and fees again after the computer has slept, until the user has agreed', () => {
  const account = makeTestAccount('0x1')
  const store = createStore()
  store.dispatch(accountsLoaded({ accounts: [account], accountsUserData: [] }))
  const dispatch = vi.fn()
  const queue = { dispatch } as Partial<SyncQueue> as SyncQueue
  const refresh = vi.fn<(signal: AbortSignal) => Promise<void>>(async () => undefined)
  const status = { errors: {} }
  const draft = { account, status, pricedAt: Date.now(), refresh, setAccount: vi.fn() }
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>
      <SyncQueueContext value={queue}>{children}</SyncQueueContext>
    </Provider>
  )
  const { rerender } = renderHook(
    isFrozen =>
      useLatestAccount(draft as unknown as Parameters<typeof useLatestAccount>[0], isFrozen),
    { wrapper, initialProps: false },
  )
  const countCalls = () => [dispatch, refresh].map(({ mock }) => mock.calls.length)
  const sleep = () => {
    vi.setSystemTime(Date.now() + 3_600_000)
    act(() => vi.advanceTimersByTime(1000))
  }
  expect(countCalls()).toEqual([1, 0])
  expect(dispatch).toHaveBeenCalledWith(
    expect.objectContaining({ accountId: account.id, priority: 100 }),
  )
  sleep()
  expect(countCalls()).toEqual([2, 1])

  rerender(true)
  expect(refresh.mock.lastCall?.[0].aborted).toBe(true)
  sleep()
  expect(countCalls()).toEqual([2, 1])
  rerender(false)
  expect(countCalls()).toEqual([3, 2])

  status.errors = { amount: new PreviousTransactionPending() }
  rerender(false)
  act(() => vi.advanceTimersByTime(15_000))
  expect(countCalls()).toEqual([5, 2])
})
