import type { Dialogs } from './dialogs.ts'
import type { WebViewHost } from './web-view.ts'

/** All that the application needs of the desktop that it runs on. */
export type DesktopShell = {
  openWindow(options: WindowOptions): Promise<DesktopWindow>
  dialogs: Dialogs
  /** Keeps the screen on until the returned function is called. */
  keepAwake(): () => void
  /** Opens an address with the program that the system has for it. Checks nothing: the caller must. */
  openExternal(url: string): Promise<void>
  openDirectory(path: string): Promise<void>
  readClipboard(): Promise<string>
}

export type WindowBounds = { x: number; y: number; width: number; height: number }

export type WindowOptions = {
  title: string
  /** The folder with the built page. It is served on `WALLET_ORIGIN`, without an open port. */
  pageDirectory: string
  /** Query parameters of the page's address. They may take a while: the browser starts meanwhile. */
  findQuery?(): Promise<Record<string, string>>
  /** The browser keeps its own data here: local storage, cache, cookies of embedded apps. */
  profileDirectory: string
  /**
   * Script text that runs before the page's own code, on each load. It finds `desktopIpc` (see
   * `page-ipc.ts`) on the global object and takes it away before the page starts.
   */
  preload?: string
  findBounds?(): Promise<WindowBounds | undefined>
  backgroundColor?: string
  headless?: boolean
  /** Answers `desktopIpc.invoke(channel, ...args)` of the wallet's page. What it throws reaches the page. */
  handle?: (channel: string, args: unknown[]) => unknown
  /** A link that the page or an embedded app opens in a window of its own. The shell opens none. */
  openLink?: (url: string) => void
  /** Decides on the frames of embedded apps. Without it, none opens. */
  webViews?: WebViewHost
  /**
   * Origins whose apps may also run where the browser has no sandbox (`hasSandbox`): a fault of the
   * browser would let them take over the machine. All others stay closed there.
   */
  appsWithoutSandbox?: string[]
  /** Sends the page's requests to other origins. The default follows redirects, but none to this machine. */
  sendRequest?: (request: Request) => Promise<Response>
  /** Hears of what should never happen, and was survived. */
  onFault?: (error: unknown) => void
  /** USB vendor ids whose devices the page sees through `navigator.hid`. */
  hidVendorIds?: number[]
}

export type DesktopWindow = {
  /** Reaches the listeners that the page added with `desktopIpc.on(channel, listener)`. */
  send(channel: string, ...args: unknown[]): void
  reload(): Promise<void>
  /**
   * The next start then shows its first picture sooner. To be called when the page has run what a start
   * runs. Its first script must be a classic one, with its hash in the name.
   */
  keepCompiledScript(): Promise<void>
  /** The preload script from the next load on: it carries a snapshot that must not grow old. */
  setPreload(script: string): Promise<void>
  getBounds(): Promise<WindowBounds | undefined>
  focus(): Promise<void>
  /** A part of the page as it is shown, in twice its size: PNG in base64. */
  takePicture(area: WindowBounds): Promise<string>
  /** Deletes an embedded app's cookies, and what the pages of these origins have stored. */
  forgetApp(app: string, origins: string[]): Promise<void>
  /** How far the user may pinch the page smaller or larger; 1 and 1 for not at all. */
  setZoomLimits(minimum: number, maximum: number): void
  /** Settles once the window is gone, whoever closed it: "crashed" when nobody did. */
  closed: Promise<'closed' | 'crashed'>
  close(): Promise<void>
}
