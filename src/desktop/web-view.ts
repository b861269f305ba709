/**
 * An embedded app is an `<iframe data-web-view="…">` in the wallet's page. The shell isolates it,
 * runs its preload script before its own code and asks its guard before each document.
 */
export type WebViewHost = (view: WebView) => WebViewRules | undefined

export type WebView = {
  /** The value of `data-web-view`. The page gives each element its own. */
  id: string
  /** All attributes of the element, as the wallet's page wrote them. */
  attributes: Readonly<Record<string, string>>
  url(): string
  load(url: string): Promise<void>
  reload(): Promise<void>
  insertStyle(css: string): Promise<void>
  openDevTools(): Promise<void>
  /** Reaches the listeners that the view's preload script added with `desktopIpc.on`. */
  send(channel: string, ...args: unknown[]): void
}

export type WebViewRules = {
  /** Script text that runs before each document of the app. It finds `desktopIpc`, as the main page's does. */
  preload?: string
  /** The guard: asked before each document that the app or a frame inside it loads. */
  mayLoad(url: string, frame: 'main' | 'sub'): boolean
  /** Answers `desktopIpc.invoke(channel, ...args)` of the view's preload script. */
  handle?(channel: string, args: unknown[]): unknown
  changed?(event: WebViewEvent): void
  windowOpened?(window: OpenedWindow): void
  /** The element is gone, or the wallet's page was loaded anew. */
  closed?(): void
}

export type WebViewEvent =
  | { type: 'loading-started' }
  | { type: 'navigated'; url: string }
  | { type: 'dom-ready' }
  | { type: 'loading-finished' }

/** A window of its own that an embedded app opened. */
export type OpenedWindow = {
  url(): string
  closed: Promise<void>
  close(): Promise<void>
}
