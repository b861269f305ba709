export type DebounceOptions = {
  /** Run at the first call of a burst. */
  leading?: boolean
  /** Run after the last call of a burst. */
  trailing?: boolean
  /** Milliseconds after which a burst that does not end runs all the same. */
  maxWait?: number
}

export type Debounced<This, Args extends unknown[], Result> = {
  /** Returns the result of the last run. */
  (this: This, ...args: Args): Result | undefined
  cancel(): void
  flush(): Result | undefined
  pending(): boolean
}

type Timer = ReturnType<typeof setTimeout>

export function debounce<This, Args extends unknown[], Result>(
  fn: (this: This, ...args: Args) => Result,
  wait: number,
  { leading = false, trailing = true, maxWait }: DebounceOptions = {},
): Debounced<This, Args, Result> {
  const longestWait = maxWait === undefined ? Number.POSITIVE_INFINITY : Math.max(maxWait, wait)
  let waitTimer: Timer | undefined
  let longestWaitTimer: Timer | undefined
  let pendingCall: { receiver: This; args: Args } | undefined
  let lastCallTime: number | undefined
  let lastRunTime = 0
  let result: Result | undefined

  const isDue = (now: number) => {
    if (lastCallTime === undefined) return true
    const sinceCall = now - lastCallTime
    return sinceCall >= wait || sinceCall < 0 || now - lastRunTime >= longestWait
  }

  const run = () => {
    lastRunTime = Date.now()
    startLongestWait()
    if (!pendingCall) return result
    const { receiver, args } = pendingCall
    pendingCall = undefined
    result = fn.apply(receiver, args)
    return result
  }

  const startWait = (milliseconds: number) => {
    clearTimeout(waitTimer)
    waitTimer = setTimeout(onWaitOver, milliseconds)
  }
  const startLongestWait = () => {
    clearTimeout(longestWaitTimer)
    if (longestWait < Number.POSITIVE_INFINITY)
      longestWaitTimer = setTimeout(onLongestWaitOver, longestWait)
  }
  const stopTimers = () => {
    clearTimeout(waitTimer)
    clearTimeout(longestWaitTimer)
    waitTimer = undefined
    longestWaitTimer = undefined
  }

  const onWaitOver = () => {
    const now = Date.now()
    if (isDue(now)) endBurst()
    else startWait(wait - (now - (lastCallTime ?? now)))
  }
  const onLongestWaitOver = () => {
    longestWaitTimer = undefined
    if (!pendingCall) return
    startWait(wait)
    run()
  }
  const endBurst = () => {
    if (trailing) run()
    stopTimers()
    pendingCall = undefined
    return result
  }

  return Object.assign(
    function (this: This, ...args: Args) {
      const now = Date.now()
      const isRunDue = isDue(now)
      lastCallTime = now
      pendingCall = { receiver: this, args }

      if (waitTimer === undefined) {
        startWait(wait)
        if (!isRunDue) return result
        lastRunTime = now
        startLongestWait()
        return leading ? run() : result
      }
      if (!isRunDue || maxWait === undefined) return result
      startWait(wait)
      return run()
    },
    {
      cancel: () => {
        stopTimers()
        pendingCall = undefined
        lastCallTime = undefined
        lastRunTime = 0
      },
      flush: () => (waitTimer === undefined ? result : endBurst()),
      pending: () => waitTimer !== undefined || longestWaitTimer !== undefined,
    },
  )
}
