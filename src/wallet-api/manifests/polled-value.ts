import { useCallback, useEffect, useRef, useState } from 'react'
import { useInterval } from '#core/async/use-interval.ts'
import { toError } from '#core/errors/typed-error.ts'

export type PolledValue<Value> = {
  isLoading: boolean
  value: Value | undefined
  error: Error | undefined
}

/** Milliseconds after a failure, which must not last long beyond its cause. */
const RETRY_AFTER = 60_000

/** Reads a value at once and then every so many milliseconds. A failure keeps the value before it. */
export function usePolledValue<Value>(
  read: () => Promise<Value>,
  updateFrequency: number,
): [PolledValue<Value>, () => Promise<void>] {
  const [state, setState] = useState<PolledValue<Value>>({
    isLoading: false,
    value: undefined,
    error: undefined,
  })
  const latest = useRef<object>(undefined)

  const update = useCallback(async () => {
    const request = {}
    latest.current = request
    // An answer that comes after the next question is an old one.
    const show = (change: Partial<PolledValue<Value>>) => {
      if (latest.current === request) setState(state => ({ ...state, ...change }))
    }
    show({ isLoading: true, error: undefined })
    try {
      show({ isLoading: false, value: await read() })
    } catch (thrown) {
      show({ isLoading: false, error: toError(thrown) })
    }
  }, [read])

  useEffect(() => {
    void update()
    return () => {
      latest.current = undefined
    }
  }, [update])
  useInterval(update, updateFrequency)
  const hasFailed = state.error !== undefined
  useInterval(update, hasFailed ? RETRY_AFTER : null)
  useEffect(() => {
    if (!hasFailed) return
    addEventListener('online', update)
    return () => removeEventListener('online', update)
  }, [hasFailed, update])
  return [state, update]
}
