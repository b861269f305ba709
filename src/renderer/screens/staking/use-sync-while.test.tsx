// @vitest-environment jsdom
import { renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useSyncWhile } from './use-sync-while.ts'

const dispatch = vi.fn()
vi.mock('#core/sync/use-bridge-sync.ts', () => ({ useBridgeSyncDispatch: () => dispatch }))

beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
})
afterEach(() => vi.useRealTimers())

it.each([
  ['until the chain shows it', 2, 0],
  ['and gives up once', 6, 1],
])('asks for the account %s', (_, rounds, surrenders) => {
  const onGiveUp = vi.fn()
  const { rerender } = renderHook(
    isWaiting => useSyncWhile(isWaiting, { accountId: 'id', every: 1000, times: 4, onGiveUp }),
    { initialProps: true },
  )
  vi.advanceTimersByTime(rounds * 1000)
  rerender(false)
  vi.advanceTimersByTime(10_000)
  expect(dispatch).toHaveBeenCalledTimes(Math.min(4, rounds + 1))
  expect(onGiveUp).toHaveBeenCalledTimes(surrenders)
})
