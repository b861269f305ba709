import { vi } from 'vitest'

// The tests' page lays nothing out, so no size ever changes. Import this file where a screen asks.
vi.stubGlobal(
  'ResizeObserver',
  class {
    observe() {}
    unobserve() {}
    disconnect() {}
  },
)
Element.prototype.scrollTo ??= () => {}
