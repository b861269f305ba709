import { randomUUID } from 'node:crypto'
import { join, resolve } from 'node:path'
import { setTimeout as delay } from 'node:timers/promises'
import type { CdpSession } from './browser/cdp-connection.ts'
import { connectCompiledScript, readCompiledScript } from './browser/compiled-script.ts'
import { refuseDevTools } from './browser/dev-tools.ts'
import { type Browser, hasSandbox, startBrowser } from './browser/start-browser.ts'
import type { DesktopWindow, WindowOptions } from './desktop-shell.ts'
import { createHidDevices } from './hid/hid-devices.ts'
import { installWebHid } from './hid/install-web-hid.ts'
import { createLargeAnswers, type LargeAnswers } from './ipc/large-answers.ts'
import { limitZoom } from './ipc/limit-zoom.ts'
import { openPageChannel, type PageChannel } from './ipc/page-channel.ts'
import { fetchFromElsewhere } from './network/follow-redirects.ts'
import { installWebSocket } from './network/install-web-socket.ts'
import { relayRequests, servePage } from './network/serve-window.ts'
import { createWebSockets } from './network/web-sockets.ts'
import { WALLET_ORIGIN } from './wallet-origin.ts'
import { createLinkGate, type FollowLink } from './web-views/app-links.ts'
import { hostWebViews, type WebViewFrames } from './web-views/host-web-views.ts'

/** Milliseconds. */
const LONGEST_GOODBYE = 2000

export async function openWindow(
  options: WindowOptions,
  { browserPath, isDebuggable }: { browserPath: string; isDebuggable: boolean },
): Promise<DesktopWindow> {
  const profileDirectory = resolve(options.profileDirectory)
  const scriptFile = join(profileDirectory, 'compiled-script')
  const readingScript = readCompiledScript(scriptFile)
  const browser = await startBrowser({
    path: browserPath,
    profileDirectory,
    hasCompiledScript: readingScript.then(Boolean),
    title: options.title,
    backgroundColor: options.backgroundColor,
    findBounds: options.findBounds,
    headless: options.headless ?? false,
    isDebuggable,
    onFault: options.onFault,
  })
  const findingQuery = options.findQuery?.()
  const pageId = await findPage(browser)
  if (!pageId) {
    throw new Error(
      `${browserPath} ended before it opened a window. If there is no display, set WALLET_HEADLESS=1.`,
    )
  }
  const page = await attach(browser, pageId)
  // Closing the window ends the application also where the browser would live on without one.
  browser.browser.on('Target.targetDestroyed', ({ targetId }) => {
    if (targetId === pageId) browser.close()
  })

  const { openLink = () => {}, appsWithoutSandbox = [] } = options
  const followLink = createLinkGate(openLink)
  sendLinksAway(browser, page, pageId, followLink)
  if (!isDebuggable) refuseDevTools(browser.browser)

  const sendRequest = options.sendRequest ?? fetchFromElsewhere
  // Whatever sends the window to another address cannot know this one.
  const query = new URLSearchParams({ ...(await findingQuery), window: randomUUID() })
  const address = `${WALLET_ORIGIN}/index.html?${query}`
  const largeAnswers = createLargeAnswers()
  const compiledScript = connectCompiledScript({
    file: scriptFile,
    reading: readingScript,
    browser: browser.browser,
    page,
  })
  const hosting = hostWebViews(browser, {
    page,
    host: options.webViews,
    followLink,
    cookieFile: join(profileDirectory, 'app-cookies.json'),
    isContained: url => {
      const { origin } = new URL(url)
      // The wallet is no app, even where the browser would serve its page to one.
      return origin !== WALLET_ORIGIN && (hasSandbox || appsWithoutSandbox.includes(origin))
    },
  })
  // The browser answers ten questions as fast as one.
  const [channel] = await Promise.all([
    connectPage(browser, page, options, largeAnswers),
    hosting,
    servePage(
      browser.browser,
      pageId,
      resolve(options.pageDirectory),
      largeAnswers,
      compiledScript.deliver,
    ),
    relayRequests({
      page,
      pageId,
      address,
      sendRequest,
      guardDocument: async (...request) => (await hosting).guardDocument(...request),
    }),
    // Services on this machine, such as those of the sandbox, are behind a question otherwise. What
    // is not named here is refused; the camera reads addresses, and the clipboard takes them.
    browser.browser.send('Browser.grantPermissions', {
      origin: WALLET_ORIGIN,
      permissions: ['loopbackNetwork', 'localNetwork', 'videoCapture', 'clipboardSanitizedWrite'],
    }),
  ])
  await stayAt(page, address)
  bringBack(page)
  return {
    ...controlWindow(browser, page, pageId, channel, await hosting),
    keepCompiledScript: compiledScript.keep,
  }
}

/**
 * What needs no request, such as "about:blank" and texts of a page's own ("blob:"), could take the
 * wallet's place. The window comes back at once, and nobody gets there by going back in its history.
 */
async function stayAt(page: CdpSession, address: string): Promise<void> {
  let isElsewhere = true // the browser starts with an empty page
  let wasElsewhere = true
  page.on('Page.frameNavigated', ({ frame }) => {
    if (frame.parentId) return
    isElsewhere = frame.url !== address
    wasElsewhere ||= isElsewhere
    if (isElsewhere) page.send('Page.navigate', { url: address }).catch(() => undefined)
  })
  // Any sooner, the browser may still know only the page before, and keep it.
  page.on('Page.domContentEventFired', () => {
    if (isElsewhere || !wasElsewhere) return
    wasElsewhere = false
    page.send('Page.resetNavigationHistory').catch(() => undefined)
  })
  await page.send('Page.navigate', { url: address })
}

/** Milliseconds. What crashes sooner would do so again and again. */
const SHORTEST_LIFE = 30_000

/** A computer that is short of memory ends the page, and the window would show the browser's own words. */
function bringBack(page: CdpSession): void {
  let crashedAt = -Infinity
  page.on('Inspector.targetCrashed', () => {
    const age = performance.now() - crashedAt
    crashedAt = performance.now()
    if (age > SHORTEST_LIFE) page.send('Page.reload').catch(() => undefined)
  })
}

/**
 * Links belong into the user's own browser. A click with a key held, or a link that is dropped on the
 * wallet, opens a window that nobody guards: it is closed at once.
 */
function sendLinksAway(
  { browser }: Browser,
  page: CdpSession,
  pageId: string,
  followLink: FollowLink,
): void {
  page.on('Page.windowOpen', ({ url }) => followLink({ url, userGesture: true }))
  browser.on('Target.targetCreated', ({ targetInfo: { type, targetId, url } }) => {
    if (type !== 'page' || targetId === pageId || url.startsWith('devtools:')) return
    browser.send('Target.closeTarget', { targetId }).catch(() => undefined)
    followLink({ url, userGesture: true })
  })
}

/** The page's `desktopIpc`: devices and sockets are answered here, everything else by the application. */
async function connectPage(
  browser: Browser,
  page: CdpSession,
  options: WindowOptions,
  largeAnswers: LargeAnswers,
) {
  const { preload = '', hidVendorIds = [] } = options
  const send: PageChannel['send'] = (...message) => channel.send(...message)
  const hid = createHidDevices(hidVendorIds, send)
  const sockets = createWebSockets(send)
  page.on('Runtime.executionContextsCleared', sockets.closeAll)
  browser.closed.then(() => {
    hid.stop()
    sockets.closeAll()
  })
  const channel: PageChannel = await openPageChannel(
    page,
    pagePreload(preload),
    (name, args) => {
      if (name.startsWith('hid:')) return hid.handle(name, args)
      if (name.startsWith('socket:')) return sockets.handle(name, args)
      return options.handle?.(name, args)
    },
    largeAnswers,
  )
  return channel
}

function pagePreload(script: string): string {
  const parts = [installWebHid, installWebSocket, limitZoom]
  return `${parts.map(install => `(${install})(globalThis.desktopIpc);`).join('')}${script}`
}

function controlWindow(
  browser: Browser,
  page: CdpSession,
  targetId: string,
  channel: PageChannel,
  webViews: WebViewFrames,
): Omit<DesktopWindow, 'keepCompiledScript'> {
  return {
    send: channel.send,
    reload: () => page.send('Page.reload'),
    setPreload: script => channel.setPreload(pagePreload(script)),
    focus: () => page.send('Page.bringToFront'),
    takePicture: async ({ x, y, width, height }) => {
      // The measures of a page stay the same when the user enlarges it.
      const { zoom = 1 } = (await page.send('Page.getLayoutMetrics')).cssVisualViewport
      const clip = {
        x: x * zoom,
        y: y * zoom,
        width: width * zoom,
        height: height * zoom,
        scale: 2,
      }
      const { data } = await page.send('Page.captureScreenshot', { format: 'png', clip })
      return data
    },
    forgetApp: webViews.forgetApp,
    getBounds: async () => {
      const { bounds } = await browser.browser.send('Browser.getWindowForTarget', { targetId })
      const { left, top, width, height } = bounds
      if (left === undefined || top === undefined || !width || !height) return
      return { x: left, y: top, width, height }
    },
    setZoomLimits: (minimum, maximum) => channel.send('window:zoom-limits', minimum, maximum),
    closed: browser.closed,
    close: async () => {
      // A page that closes still hands over what it has not stored. A browser that closes drops that.
      page.send('Page.close').catch(() => undefined)
      await Promise.race([browser.closed, delay(LONGEST_GOODBYE, undefined, { ref: false })])
      await browser.close()
    },
  }
}

/** Nothing when the browser ends before. */
async function findPage({ browser, closed }: Browser): Promise<string | undefined> {
  const found = new Promise<string>(resolve => {
    browser.on('Target.targetCreated', ({ targetInfo }) => {
      if (targetInfo.type === 'page') resolve(targetInfo.targetId)
    })
  })
  browser.send('Target.setDiscoverTargets', { discover: true }).catch(() => undefined)
  return Promise.race([found, closed.then(() => undefined)])
}

async function attach(browser: Browser, targetId: string): Promise<CdpSession> {
  const { sessionId } = await browser.browser.send('Target.attachToTarget', {
    targetId,
    flatten: true,
  })
  return browser.session(sessionId)
}
