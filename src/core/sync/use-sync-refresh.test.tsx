// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import { StrictMode } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import {
  useFrozenBalanceDuringSync,
  useRefreshButtonPhase,
  useSyncOutcomeState,
  useSyncRefreshState,
} from './use-sync-refresh.ts'

const rates = vi.hoisted(() => ({ pending: false, error: undefined as unknown, poll: vi.fn() }))
vi.mock('#core/countervalues/use-countervalues.tsx', () => ({
  useCountervaluesPolling: () => rates,
}))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const wait = (time: number) => act(() => void vi.advanceTimersByTime(time))

function follow<Props, Result>(hook: (props: Props) => Result, initialProps: Props) {
  const { result, rerender } = renderHook(hook, { initialProps, wrapper: StrictMode })
  const change = (props: Props) => {
    rerender(props)
    return result.current
  }
  return { read: () => result.current, change }
}

it('useSyncRefreshState joins what is under way and lets it linger', () => {
  const idle = { visualPending: false, walletSyncError: null, onUserRefresh: vi.fn() }
  const { read, change } = follow(useSyncRefreshState, idle)
  expect(read()).toMatchObject({ isPending: false, stablePending: false })
  expect(change({ ...idle, visualPending: true })).toMatchObject({ stablePending: true })

  rates.error = new Error('offline')
  expect(change(idle)).toMatchObject({
    isPending: false,
    stablePending: true,
    hasCvOrBridgeError: true,
  })
  wait(199)
  expect(read().stablePending).toBe(true)
  wait(1)
  expect(read().stablePending).toBe(false)

  read().triggerRefresh()
  expect([idle.onUserRefresh, rates.poll].map(call => call.mock.calls.length)).toEqual([1, 1])
})

it('useSyncOutcomeState tells the outcome when a sync has settled', () => {
  const { read, change } = follow(
    ([syncing, pending, error]: [boolean, boolean, boolean]) =>
      useSyncOutcomeState(syncing, pending, error),
    [false, false, false],
  )
  expect(read()).toBe('synced')
  expect(change([true, true, false])).toBe('syncing')
  change([false, false, false])
  wait(2999)
  // Another sync takes the place of the outcome.
  change([false, true, false])
  wait(5000)
  expect(read()).toBe('syncing')
  change([false, false, false])
  change([false, false, true])
  wait(2999)
  expect(read()).toBe('syncing')
  wait(1)
  expect(read()).toBe('failed')

  // Without a sync that the user follows, the outcome is there at once.
  change([false, true, false])
  expect(change([false, false, false])).toBe('synced')
  change([true, false, false])
  expect(change([false, false, true])).toBe('failed')
  expect(change([false, false, false])).toBe('synced')
  expect(change([false, false, true])).toBe('failed')
})

it('useRefreshButtonPhase lasts from the click to the end of the sync that follows', () => {
  const { read, change } = follow(
    ([pending, click]: [boolean, number]) => useRefreshButtonPhase(pending, click),
    [true, 0],
  )
  expect(read()).toBe(false)
  const phases = [
    [false, 0],
    [false, 1],
    [true, 1],
    [false, 1],
    [true, 1],
    [true, 2],
    [false, 2],
  ] as [boolean, number][]
  expect(phases.map(change)).toEqual([false, true, true, false, false, true, false])
})

it('useFrozenBalanceDuringSync shows the settled balance until the sync ends', () => {
  const input = {
    rawBalanceAvailable: true,
    syncPhase: 'synced' as 'synced' | 'syncing',
    latestBalance: 1,
    shouldFreezeOnSync: true,
  }
  const { read, change } = follow(useFrozenBalanceDuringSync<number>, input)
  const syncing = { ...input, syncPhase: 'syncing' as const, latestBalance: 2 }
  expect(change(syncing)).toEqual({ balanceAvailable: true, displayedBalance: 1, isLoading: true })
  expect(change({ ...syncing, rawBalanceAvailable: false }).balanceAvailable).toBe(false)
  expect(change(syncing).balanceAvailable).toBe(false)
  expect(change({ ...syncing, shouldFreezeOnSync: false }).displayedBalance).toBe(2)
  change({ ...input, latestBalance: 3 })
  expect(read()).toEqual({ balanceAvailable: true, displayedBalance: 3, isLoading: false })
})
