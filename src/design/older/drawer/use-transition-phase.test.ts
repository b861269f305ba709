// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useTransitionPhase } from './use-transition-phase.ts'

test('what is drawn open at first still moves in', () => {
  vi.useFakeTimers()
  const durations = { enter: 250, exit: 750, appears: true }
  const { result } = renderHook(() => useTransitionPhase(true, durations))
  expect(result.current).toBe('entering')
  act(() => void vi.advanceTimersByTime(250))
  expect(result.current).toBe('entered')
  vi.useRealTimers()
})
