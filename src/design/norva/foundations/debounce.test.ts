import fc from 'fast-check'
import lodashDebounce from 'lodash.debounce'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { debounce } from './debounce.ts'

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

type Debounced = { (call: number): unknown; cancel(): void; flush(): unknown }

/** What is called, and the pause before it in milliseconds. */
const steps = fc.array(
  fc.tuple(
    fc.integer({ min: 0, max: 250 }),
    fc.constantFrom('call', 'call', 'call', 'cancel', 'flush'),
  ),
  { maxLength: 20 },
)

function record(create: (fn: (call: number) => string) => Debounced, script: [number, string][]) {
  const log: unknown[] = []
  const debounced = create(call => {
    log.push(['runs', call, Date.now()])
    return `result ${call}`
  })
  vi.setSystemTime(0)
  script.forEach(([pause, step], index) => {
    vi.advanceTimersByTime(pause)
    if (step === 'cancel') debounced.cancel()
    else log.push(step === 'flush' ? debounced.flush() : debounced(index))
  })
  vi.runAllTimers()
  return log
}

test('behaves as the well-known function does', () => {
  const options = fc.record({ leading: fc.boolean(), trailing: fc.boolean() })
  fc.assert(
    fc.property(steps, options, (script, options) => {
      expect(record(fn => debounce(fn, 100, options), script)).toEqual(
        record(fn => lodashDebounce(fn, 100, options), script),
      )
    }),
  )
})

test('a call never waits longer than maxWait', () => {
  fc.assert(
    fc.property(fc.array(fc.integer({ min: 1, max: 99 }), { maxLength: 40 }), pauses => {
      let oldestWaiting: number | undefined
      let longest = 0
      const debounced = debounce(
        () => {
          longest = Math.max(longest, Date.now() - (oldestWaiting ?? Date.now()))
          oldestWaiting = undefined
        },
        100,
        { maxWait: 250 },
      )
      for (const pause of pauses) {
        vi.advanceTimersByTime(pause)
        oldestWaiting ??= Date.now()
        debounced()
      }
      vi.runAllTimers()
      expect(oldestWaiting).toBeUndefined()
      expect(longest).toBeLessThanOrEqual(250)
      expect(debounced.pending()).toBe(false)
    }),
  )
})
