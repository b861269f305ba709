import { type ChildProcess, spawn } from 'node:child_process'
import type { Readable, Writable } from 'node:stream'
import { type CdpConnection, connectToBrowser } from './cdp-connection.ts'

export type BrowserOptions = {
  path: string
  profileDirectory: string
  title: string
  backgroundColor?: string
  headless: boolean
  bounds?: { x: number; y: number; width: number; height: number }
  /** For tests: the browser also listens on a loopback port and writes it to `DevToolsActivePort`. */
  isDebuggable: boolean
}

export type Browser = CdpConnection & { closed: Promise<void>; close(): Promise<void> }

/** The pipe is the only way in: no port is open. The browser leaves when this process ends. */
export function startBrowser(options: BrowserOptions): Browser {
  const child = spawn(options.path, browserArguments(options), {
    stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'],
  })
  const [, , , input, output] = child.stdio
  const connection = connectToBrowser(input as Writable, output as Readable)
  const closed = new Promise<void>(resolve => {
    child.once('exit', () => resolve())
    child.once('error', () => resolve())
  })
  return { ...connection, closed, close: () => closeBrowser(connection, child, closed) }
}

async function closeBrowser(
  { browser }: CdpConnection,
  child: ChildProcess,
  closed: Promise<void>,
): Promise<void> {
  const killing = setTimeout(() => child.kill('SIGKILL'), 5000)
  // A browser that is gone already answers with an error.
  await browser.send('Browser.close').catch(() => undefined)
  await closed
  clearTimeout(killing)
}

function browserArguments(options: BrowserOptions): string[] {
  const { x, y, width, height } = options.bounds ?? { x: 0, y: 0, width: 1024, height: 768 }
  return [
    '--remote-debugging-pipe=cbor',
    `--user-data-dir=${options.profileDirectory}`,
    // An app window has no tabs and no address bar. The real page is loaded once it can be served.
    `--app=data:text/html,${encodeURIComponent(firstPage(options))}`,
    `--window-size=${width},${height}`,
    ...(options.bounds ? [`--window-position=${x},${y}`] : []),
    '--no-first-run',
    '--no-default-browser-check',
    '--disable-background-networking',
    '--disable-breakpad',
    '--disable-component-update',
    '--disable-default-apps',
    '--disable-domain-reliability',
    '--disable-extensions',
    '--disable-quic',
    '--disable-sync',
    '--disable-features=Translate,MediaRouter,OptimizationHints,AutofillServerCommunication',
    '--disable-save-password-bubble',
    '--metrics-recording-only',
    '--password-store=basic',
    '--use-mock-keychain',
    // The wallet keeps its accounts up to date while its window is covered.
    '--disable-background-timer-throttling',
    '--disable-backgrounding-occluded-windows',
    '--disable-renderer-backgrounding',
    ...(options.headless ? ['--headless=new', '--mute-audio'] : []),
    ...(options.isDebuggable ? ['--remote-debugging-port=0'] : []),
    // Chromium refuses to sandbox itself for root, and warns about that in a bar.
    ...(process.getuid?.() === 0 ? ['--no-sandbox', '--test-type'] : []),
  ]
}

function firstPage({ title, backgroundColor = 'Canvas' }: BrowserOptions): string {
  return `<title>${title}</title><html style="color-scheme: light dark; background: ${backgroundColor}">`
}
