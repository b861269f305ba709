import { performance } from 'node:perf_hooks'
import { vi } from 'vitest'
import { PATIENCE } from './patience.ts'

// Files share a process: each starts with the program's modules as they were, and a clean page.
vi.resetModules()
vi.useRealTimers()
vi.unstubAllGlobals()
vi.unstubAllEnvs()

// Once a test has started the error monitoring, it empties this list of requests whenever it is full. Node
// then waits for ever: so the list is never full, and each file begins with an empty one.
performance.clearResourceTimings()
performance.setResourceTimingBufferSize(1e9)

/** A stand-in for a stand-in gives back the latter. */
const shared = globalThis as { ownFetch?: typeof fetch }
shared.ownFetch ??= fetch
globalThis.fetch = shared.ownFetch

const { waitFor } = vi
if (waitFor.name !== 'waitPatiently')
  vi.waitFor = function waitPatiently(callback, options = {}) {
    return waitFor(
      callback,
      typeof options === 'number' ? options : { timeout: PATIENCE, ...options },
    )
  }

if (globalThis.window) {
  const { cleanup, configure } = await import('@testing-library/react')
  cleanup()
  document.body.replaceChildren()
  localStorage.clear()
  history.replaceState(null, '', '/')
  configure({ asyncUtilTimeout: PATIENCE })

  // What every browser has and the tests' page, which draws nothing, has not.
  window.matchMedia ??= media =>
    Object.assign(new EventTarget(), {
      media,
      matches: false,
      onchange: null,
      addListener() {},
      removeListener() {},
    })
  window.requestIdleCallback ??= callback =>
    window.setTimeout(() => callback({ didTimeout: true, timeRemaining: () => 0 }))
  window.cancelIdleCallback ??= id => window.clearTimeout(id)
}
