import type { RentEvent } from './rent-state.ts'

/** One attempt. Once it is over, its late answers change nothing any more. */
export type Generation = {
  isOver(): boolean
  dispatch(event: RentEvent): void
  /** Aborts the calls that can be. */
  signal: AbortSignal
}

export function createGenerations(dispatch: (event: RentEvent) => void) {
  let current = new AbortController()
  return {
    /** Ends the attempt before it. */
    start(): Generation {
      current.abort()
      current = new AbortController()
      return describe(current.signal)
    },
    getCurrent: (): Generation => describe(current.signal),
    end: () => current.abort(),
  }

  function describe(signal: AbortSignal): Generation {
    return {
      signal,
      isOver: () => signal.aborted,
      dispatch: event => {
        if (!signal.aborted) dispatch(event)
      },
    }
  }
}
