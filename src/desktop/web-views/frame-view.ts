import type { CdpConnection, CdpSession } from '../browser/cdp-connection.ts'
import { openDevTools } from '../browser/dev-tools.ts'
import { openPageChannel, type PageChannel } from '../ipc/page-channel.ts'
import type { WebView, WebViewEvent, WebViewRules } from '../web-view.ts'

/** A web view with what only the shell may do with it. */
export type FrameView = WebView & {
  /** Called with the frame's own session before its first document runs. */
  connect(session: CdpSession, rules: WebViewRules): Promise<void>
}

/** `page` is the session of the wallet's page, which holds the frame's element. */
export async function createFrameView(
  { browser }: CdpConnection,
  page: CdpSession,
  frameId: string,
): Promise<FrameView> {
  const attributes = await readAttributes(page, frameId)
  const waiting: [string, ...unknown[]][] = []
  let currentUrl = ''
  let frame: CdpSession | undefined
  let channel: PageChannel | undefined

  const load = async (url: string) => {
    await page.send('Page.navigate', { frameId, url })
  }

  return {
    id: attributes['data-web-view'] ?? '',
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
    send: (...message) => {
      if (channel) channel.send(...message)
      else waiting.push(message)
    },
    connect: async (session, rules) => {
      frame = session
      watchFrame(session, frameId, event => {
        if (event.type === 'navigated') currentUrl = event.url
        rules.changed?.(event)
      })
      const handle = (name: string, args: unknown[]) => rules.handle?.(name, args)
      channel = await openPageChannel(session, 'web-view', rules.preload ?? '', handle)
      for (const message of waiting.splice(0)) channel.send(...message)
    },
  }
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
    if (frame.id === id) notify({ type: 'navigated', url: frame.url + (frame.urlFragment ?? '') })
  })
  session.on('Page.navigatedWithinDocument', ({ frameId, url }) => {
    if (frameId === id) notify({ type: 'navigated', url })
  })
  session.on('Page.domContentEventFired', () => notify({ type: 'dom-ready' }))
  session.on('Page.frameStoppedLoading', ({ frameId }) => {
    if (frameId === id) notify({ type: 'loading-finished' })
  })
}
