import { vi } from 'vitest'

/** All files run at once: what a test waits for may take its time. */
const PATIENCE = 15_000

const { waitFor } = vi
vi.waitFor = (callback, options = PATIENCE) => waitFor(callback, options)

if (globalThis.window) {
  const { configure } = await import('@testing-library/dom')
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
