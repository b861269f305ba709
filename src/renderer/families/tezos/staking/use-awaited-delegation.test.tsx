// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, expect, it, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { SyncQueueContext } from '#core/sync/bridge-sync.tsx'
import type { SyncQueue } from '#core/sync/sync-queue.ts'
import { useAwaitedDelegation } from './use-awaited-delegation.ts'

afterEach(() => void vi.useRealTimers())

it('lets the user go on after a minute, and asks on for the baker', () => {
  vi.useFakeTimers()
  const dispatch = vi.fn()
  const queue = { dispatch } as unknown as SyncQueue
  const wrapper = ({ children }: { children: ReactNode }) => (
    <SyncQueueContext value={queue}>{children}</SyncQueueContext>
  )
  const { result } = renderHook(() => useAwaitedDelegation(makeTestAccount('tz1')), { wrapper })
  act(() => vi.advanceTimersByTime(55_000))
  expect(result.current).toBe(true)
  act(() => vi.advanceTimersByTime(5000))
  expect(result.current).toBe(false)
  dispatch.mockClear()
  act(() => vi.advanceTimersByTime(30_000))
  expect(dispatch).toHaveBeenCalledTimes(2)
})
