import { type ChildProcess, spawn } from 'node:child_process'
import type { Readable, Writable } from 'node:stream'
import type { WindowBounds, WindowOptions } from '../desktop-shell.ts'
import { browserEnvironment } from '../network/proxy.ts'
import { type CdpConnection, connectToBrowser } from './cdp-connection.ts'
import { forgetBrowsing } from './forget-browsing.ts'

export type BrowserOptions = {
  path: string
  profileDirectory: string
  title: string
  backgroundColor?: string
  headless: boolean
  findBounds?: WindowOptions['findBounds'] | undefined
  /** Whether there is compiled code for the page, see `compiled-script.ts`. */
  hasCompiledScript?: Promise<boolean>
  /** For tests: the browser also listens on a loopback port and writes it to `DevToolsActivePort`. */
  isDebuggable: boolean
  /** Hears of what the browser said and nobody could read. */
  onFault?: ((error: unknown) => void) | undefined
}

/** How the browser ended: "crashed" when nobody had closed it. */
export type BrowserEnd = 'closed' | 'crashed'

export type Browser = CdpConnection & { closed: Promise<BrowserEnd>; close(): Promise<void> }

/** Chromium refuses to isolate its pages from the system for root. */
export const hasSandbox = process.getuid?.() !== 0

/** The pipe is the only way in: no port is open. The browser leaves when this process ends. */
export async function startBrowser(options: BrowserOptions): Promise<Browser> {
  const [bounds, hasCompiledScript = false] = await Promise.all([
    options.findBounds?.(),
    options.hasCompiledScript,
    forgetBrowsing(options.profileDirectory), // the last run may have been killed
  ])
  const child = spawn(options.path, browserArguments(options, hasCompiledScript, bounds), {
    env: browserEnvironment(process.env),
    stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'],
  })
  const [, , , input, output] = child.stdio
  const connection = connectToBrowser(
    input as Writable,
    output as Readable,
    options.onFault ?? console.error,
  )
  let isClosing = false
  const ended = new Promise<BrowserEnd>(resolve => {
    child.once('exit', code => resolve(code === 0 || isClosing ? 'closed' : 'crashed'))
    child.once('error', () => resolve('crashed'))
  })
  const closed = ended.then(async end => {
    // What is still in use goes at the next start.
    await forgetBrowsing(options.profileDirectory).catch(() => undefined)
    return end
  })
  const close = () => {
    isClosing = true
    return closeBrowser(connection, child, closed)
  }
  return { ...connection, closed, close }
}

async function closeBrowser(
  { browser }: CdpConnection,
  child: ChildProcess,
  closed: Promise<unknown>,
): Promise<void> {
  const killing = setTimeout(() => child.kill('SIGKILL'), 5000)
  // A browser that is gone already answers with an error.
  await browser.send('Browser.close').catch(() => undefined)
  await closed
  clearTimeout(killing)
}

const unwantedFeatures = [
  'Translate',
  'MediaRouter',
  'OptimizationHints',
  'AutofillServerCommunication',
  'NetworkTimeServiceQuerying',
]

const NOWHERE = 'http://127.0.0.1:1'

/**
 * For a faster start. The first keeps where in a script each piece of code stands: for the errors that
 * React makes as it loads, the engine would read all of it again. The second, in megabytes, is what a page
 * may fill before it is cleaned up for the first time.
 */
export const engineSettings = ['--no-enable-lazy-source-positions', '--min-semi-space-size=16']

function browserArguments(
  options: BrowserOptions,
  hasCompiledScript: boolean,
  bounds?: WindowBounds,
): string[] {
  // Where the browser compiles what still loads, it does not look for compiled code.
  const features = [...unwantedFeatures, ...(hasCompiledScript ? ['ScriptStreaming'] : [])]
  const { x, y, width, height } = bounds ?? { x: 0, y: 0, width: 1024, height: 768 }
  return [
    '--remote-debugging-pipe=cbor',
    `--user-data-dir=${options.profileDirectory}`,
    // An app window has no tabs and no address bar. The real page is loaded once it can be served.
    `--app=data:text/html,${encodeURIComponent(firstPage(options))}`,
    `--window-size=${width},${height}`,
    ...(bounds ? [`--window-position=${x},${y}`] : []),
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
    // Of two such lists only the last one counts.
    `--disable-features=${features.join(',')}`,
    // Some of its own requests have no switch: they lead to a port where nobody listens.
    `--gaia-config-contents=${JSON.stringify({ urls: { gaia_url: { url: NOWHERE } } })}`,
    `--component-updater=url-source=${NOWHERE}`,
    `--js-flags=${engineSettings.join(' ')}`,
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
    // The second keeps the bar away that warns of the first.
    ...(hasSandbox ? [] : ['--no-sandbox', '--test-type']),
  ]
}

function firstPage({ title, backgroundColor = 'Canvas' }: BrowserOptions): string {
  return `<title>${title}</title><html style="color-scheme: light dark; background: ${backgroundColor}">`
}
