import type { CdpConnection, CdpSession } from '../browser/cdp-connection.ts'
import { openDevTools } from '../browser/dev-tools.ts'
import type { WebView, WebViewEvent, WebViewHost, WebViewRules } from '../web-view.ts'

/** The one value that keeps an app in its frame. */
const SANDBOX = 'allow-scripts allow-same-origin allow-forms'

/** What the shell itself does with a web view. */
export type FrameView = {
  /** The same for each frame of one app. */
  app: string
  url(): string
  rules: WebViewRules
  hasLoaded(): boolean
  report(event: WebViewEvent): void
  /** The shell is about to end the app's process. */
  expectEnd(): void
  /** A document does not come. When the shell has ended the process that waited for it, nobody else tells. */
  loseDocument(url: string): void
  /** Called with the frame's own session before its first document runs. */
  connect(session: CdpSession): Promise<void>
}

/**
 * `page` is the session of the wallet's page, which holds the frame's element. Gives nothing when
 * nobody vouches for the frame.
 */
export async function openFrameView(
  { browser }: CdpConnection,
  page: CdpSession,
  frameId: string,
  host: WebViewHost,
): Promise<FrameView | undefined> {
  const attributes = await readAttributes(page, frameId)
  const id = attributes['data-web-view']
  if (!id || attributes.sandbox !== SANDBOX) return
  let currentUrl = ''
  let isEndExpected = false
  let frame: CdpSession | undefined
  let wasUsed = false

  const findUse = async () => {
    if (frame && !wasUsed) wasUsed = await hasActivation(frame, frameId)
    return wasUsed
  }
  const load = async (url: string) => {
    await page.send('Page.navigate', { frameId, url })
  }
  const view: WebView = {
    id,
    attributes,
    url: () => currentUrl,
    load,
    reload: () => load(currentUrl),
    insertStyle: async css => {
      // An adopted sheet is not subject to the content policy of the app.
      const expression = `{
        const sheet = new CSSStyleSheet()
        sheet.replaceSync(${JSON.stringify(css)})
        document.adoptedStyleSheets.push(sheet)
      }`
      await frame?.send('Runtime.evaluate', { expression })
    },
    openDevTools: () => openDevTools(browser, frameId),
    isUsed: findUse,
  }
  const rules = host(view)
  if (!rules) return

  const report = (event: WebViewEvent) => {
    if ('url' in event) currentUrl = event.url
    const isStopped = event.type === 'crashed' && isEndExpected
    if (isStopped || event.type === 'navigated') isEndExpected = false
    rules.changed?.(isStopped ? { type: 'stopped' } : event)
  }
  return {
    app: attributes['data-app'] ?? id,
    url: view.url,
    rules,
    hasLoaded: () => currentUrl !== '',
    report,
    expectEnd: () => {
      isEndExpected = true
    },
    loseDocument: url => {
      if (isEndExpected && !currentUrl) report({ type: 'failed', url })
    },
    connect: async session => {
      frame = session
      watchFrame(session, frameId, report)
      // The next document does not know of clicks in this one.
      session.on('Page.frameRequestedNavigation', () => findUse().catch(() => undefined))
      await session.send('Inspector.enable')
      if (!rules.preload) return
      // Frames inside the app run the same scripts.
      const source = `if (window !== top && parent === top) {${rules.preload}\n}`
      await session.send('Page.addScriptToEvaluateOnNewDocument', { source })
    },
  }
}

/** Asked in a world of its own, where the app's scripts cannot answer. */
async function hasActivation(session: CdpSession, frameId: string): Promise<boolean> {
  const { executionContextId } = await session.send('Page.createIsolatedWorld', { frameId })
  const { result } = await session.send('Runtime.evaluate', {
    expression: 'navigator.userActivation.hasBeenActive',
    contextId: executionContextId,
  })
  return result.value === true
}

async function readAttributes(page: CdpSession, frameId: string): Promise<Record<string, string>> {
  const { backendNodeId } = await page.send('DOM.getFrameOwner', { frameId })
  const { node } = await page.send('DOM.describeNode', { backendNodeId })
  const list = node.attributes ?? []
  const names = list.filter((_, index) => index % 2 === 0)
  return Object.fromEntries(names.map((name, index) => [name, list[index * 2 + 1] ?? '']))
}

function watchFrame(session: CdpSession, id: string, notify: (event: WebViewEvent) => void): void {
  session.on('Page.frameStartedLoading', ({ frameId }) => {
    if (frameId === id) notify({ type: 'loading-started' })
  })
  session.on('Page.frameNavigated', ({ frame }) => {
    if (frame.id !== id) return
    if (frame.unreachableUrl) notify({ type: 'failed', url: frame.unreachableUrl })
    else notify({ type: 'navigated', url: frame.url + (frame.urlFragment ?? '') })
  })
  session.on('Page.navigatedWithinDocument', ({ frameId, url }) => {
    if (frameId === id) notify({ type: 'navigated', url })
  })
  session.on('Page.domContentEventFired', () => notify({ type: 'dom-ready' }))
  session.on('Page.frameStoppedLoading', ({ frameId }) => {
    if (frameId === id) notify({ type: 'loading-finished' })
  })
  session.on('Inspector.targetCrashed', () => notify({ type: 'crashed' }))
}
