import type { OpenedWindow } from '#desktop/web-view.ts'

export type OpenedWindows = {
  track(openerId: string, window: OpenedWindow): void
  closeAllOf(openerId: string): Promise<void>
}

/** Windows that an embedded app opened go when its web view goes. */
export function trackWebviewWindows(): OpenedWindows {
  const windows = new Map<OpenedWindow, string>()
  return {
    track(openerId, window) {
      windows.set(window, openerId)
      window.closed.finally(() => windows.delete(window))
    },
    async closeAllOf(openerId) {
      const orphans = [...windows].filter(([, opener]) => opener === openerId)
      await Promise.all(orphans.map(([window]) => window.close()))
    },
  }
}
