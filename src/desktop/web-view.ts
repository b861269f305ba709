/**
 * An embedded app is an `<iframe data-web-view="…" sandbox="allow-scripts allow-same-origin allow-forms">`
 * in the wallet's page. With any other `sandbox` it stays empty: it could else cover the window or
 * open others. The shell isolates it, runs its preload script before its own code and asks its guard
 * before each document. App and wallet talk by `postMessage`.
 * Frames with the same `data-app` share their cookies, and no others do.
 */
export type WebViewHost = (view: WebView) => WebViewRules | undefined

export type WebView = {
  /** The value of `data-web-view`. The page gives each element its own. */
  id: string
  /** All attributes of the element, as the wallet's page wrote them. */
  attributes: Readonly<Record<string, string>>
  url(): string
  load(url: string): Promise<void>
  /** Also brings back an app that failed, crashed or was stopped. */
  reload(): Promise<void>
  insertStyle(css: string): Promise<void>
  openDevTools(): Promise<void>
  /** Whether the user has clicked or typed in it since it was opened. */
  isUsed(): Promise<boolean>
}

export type WebViewRules = {
  /** Script text that runs before each document of the app, but not in frames inside it. */
  preload?: string
  /** The guard: asked before each document that the app or a frame inside it loads. */
  mayLoad(url: string, frame: 'main' | 'sub'): boolean
  changed?(event: WebViewEvent): void
  /** The element is gone, or the wallet's page was loaded anew. */
  closed?(): void
}

export type WebViewEvent =
  | { type: 'loading-started' }
  | { type: 'navigated'; url: string }
  | { type: 'dom-ready' }
  | { type: 'loading-finished' }
  /** The address cannot be reached, or the guard refused the first one. */
  | { type: 'failed'; url: string }
  /** The app's process ended by itself. */
  | { type: 'crashed' }
  /** The shell ended the app: the browser had no time left for the wallet. */
  | { type: 'stopped' }
