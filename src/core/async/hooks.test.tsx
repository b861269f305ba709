// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import { StrictMode } from 'react'
import { afterEach, expect, it, vi } from 'vitest'
import { useDebounce } from './use-debounce.ts'
import { useObservable, useValueAsObservable } from './use-observable.ts'

afterEach(() => void vi.useRealTimers())

it('useDebounce gives a value once it has stayed for the delay', () => {
  vi.useFakeTimers()
  const { result, rerender } = renderHook(({ value }) => useDebounce(value, 100), {
    initialProps: { value: 'a' },
  })
  const wait = (time: number) => act(() => void vi.advanceTimersByTime(time))
  rerender({ value: 'b' })
  wait(99)
  rerender({ value: 'c' })
  wait(99)
  expect(result.current).toBe('a')
  wait(1)
  expect(result.current).toBe('c')
})

it('useValueAsObservable follows the value until the component goes', async () => {
  const { result, rerender, unmount } = renderHook(
    ({ value }) => {
      const subject = useValueAsObservable(value)
      return { subject, latest: useObservable(subject, 0) }
    },
    { initialProps: { value: 1 }, wrapper: StrictMode },
  )
  const complete = vi.fn()
  result.current.subject.subscribe({ complete })
  await act(async () => rerender({ value: 2 }))
  expect(result.current.latest).toBe(2)
  unmount()
  await vi.waitFor(() => expect(complete).toHaveBeenCalledOnce())
})
