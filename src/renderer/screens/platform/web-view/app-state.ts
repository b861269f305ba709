import type { WebViewEvent } from '#bridge-scripts/ipc-channels.ts'
import type { WebviewState } from '#wallet-api/types/webview-state.ts'

/** Why there is no app to see. "stopped": it sent more than the wallet could bear. */
export type AppEnd = 'unavailable' | 'crashed' | 'stopped'

export type AppState = Pick<WebviewState, 'url' | 'loading'> & {
  /** Its first page has been there. */
  isReady: boolean
  end?: AppEnd
}

export const startedApp: AppState = { url: '', loading: true, isReady: false }

export function followApp(state: AppState, event: WebViewEvent | { type: 'opened' }): AppState {
  // What the browser shows in the place of an app that ended is none.
  if (event.type === 'opened') return startedApp
  if (state.end) return state
  switch (event.type) {
    case 'loading-started':
      return { ...state, loading: true }
    case 'navigated':
      return { ...state, url: event.url }
    case 'dom-ready':
      // Pictures may come later, or never.
      return state.url ? { ...state, isReady: true } : state
    case 'loading-finished':
      return { ...state, loading: false, isReady: true }
    case 'failed':
      return { ...state, url: event.url, loading: false, end: 'unavailable' }
    case 'crashed':
    case 'stopped':
      return { ...state, loading: false, end: event.type }
  }
}
