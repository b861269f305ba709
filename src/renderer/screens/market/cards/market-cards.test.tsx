// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { getFearAndGreedLevelKey } from './fear-and-greed.ts'
import { useSlidingValue } from './use-sliding-value.ts'

afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

it.each([
  [20, 'fearPlus'],
  [21, 'fear'],
  [60, 'neutral'],
  [61, 'greed'],
  [80, 'greed'],
  [81, 'greedPlus'],
])('an index of %d means %s', (value, level) => {
  expect(getFearAndGreedLevelKey(value)).toBe(`fearAndGreed.levels.${level}`)
})

it('slides from where the last value had come to', () => {
  vi.useFakeTimers()
  const { result, rerender } = renderHook(useSlidingValue, { initialProps: 30 })
  const after = (milliseconds: number) => {
    act(() => void vi.advanceTimersByTime(milliseconds))
    return Math.round(result.current)
  }
  rerender(70)
  expect(after(304)).toBe(53) // a quarter of the time, in whole frames
  rerender(30)
  expect(after(16)).toBeGreaterThan(50)
  expect(after(1200)).toBe(30)
})
