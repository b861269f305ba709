import type { Protocol } from 'devtools-protocol'
import type { CdpConnection, CdpSession } from '../browser/cdp-connection.ts'
import type { PausedRequest } from '../network/relay-request.ts'
import type { WebViewHost } from '../web-view.ts'
import { createLinkGate } from './app-links.ts'
import { createCookieJar } from './cookie-jar.ts'
import { createFloodGuard } from './end-floods.ts'
import { type FrameView, openFrameView } from './frame-view.ts'
import { passDocument } from './pass-document.ts'

type AttachedTarget = Protocol.Target.AttachedToTargetEvent

export type WebViewOptions = {
  page: CdpSession
  host?: WebViewHost
  /** A link that the user clicked in an app. */
  openLink(url: string): void
  /** Whether the browser isolates this page well enough. */
  isContained(url: string): boolean
}

export type WebViewFrames = {
  /** Decides on a document that a frame of the wallet's page loads. */
  guardDocument(session: CdpSession, event: PausedRequest): Promise<void>
}

const documentRequests: Protocol.Fetch.EnableRequest = {
  patterns: [
    { urlPattern: '*', resourceType: 'Document', requestStage: 'Request' },
    { urlPattern: '*', resourceType: 'Document', requestStage: 'Response' },
  ],
}

const stopAtStart: Protocol.Target.SetAutoAttachRequest = {
  autoAttach: true,
  waitForDebuggerOnStart: true,
  flatten: true,
}

/** Gives each embedded app in the wallet's page its preload script, and asks its guard before each document. */
export async function hostWebViews(
  connection: CdpConnection,
  { page, host = () => undefined, openLink, isContained }: WebViewOptions,
): Promise<WebViewFrames> {
  const embedded = new Map<string, Promise<FrameView | undefined>>()
  const cookies = createCookieJar()
  const followLink = createLinkGate(openLink)

  const expectEnds = async () => {
    for (const app of await Promise.all(embedded.values())) app?.expectEnd()
  }
  const watchFloods = createFloodGuard(
    connection.browser,
    () => embedded.size > 0,
    () => settle(expectEnds()),
  )

  const findEmbedded = (frameId: string) => {
    const found = embedded.get(frameId) ?? openFrameView(connection, page, frameId, host)
    embedded.set(frameId, found)
    return found
  }

  const forget = async (frameId: string) => {
    const app = embedded.get(frameId)
    embedded.delete(frameId)
    ;(await app)?.rules.closed?.()
  }

  /** `appFrame` is the frame of the whole app; the document may be that of a frame inside it. */
  const guard = async (session: CdpSession, event: PausedRequest, appFrame: string) => {
    const { requestId, frameId, request } = event
    const kind = frameId === appFrame ? 'main' : 'sub'
    const app = await findEmbedded(appFrame)
    await cookies.settled()
    if (app && isContained(request.url) && app.rules.mayLoad(request.url, kind)) {
      await passDocument(session, event, kind === 'main')
      return
    }
    // The app stays where it is. Any other reason would show an error page in its place.
    await session.send('Fetch.failRequest', { requestId, errorReason: 'Aborted' })
    if (kind === 'main' && !app?.hasLoaded()) app?.report({ type: 'failed', url: request.url })
  }

  const attach = async (target: AttachedTarget, appFrame: string) => {
    const session = connection.session(target.sessionId)
    // Workers stop at their start, too, but have nothing to wait for.
    if (target.targetInfo.type !== 'iframe') return resume(session)
    const app = await findEmbedded(appFrame)
    // Nobody vouches for this frame: it stays stopped before its first line.
    if (!app) return
    await watchFloods()
    session.on('Fetch.requestPaused', event => settle(guard(session, event, appFrame)))
    session.on('Target.attachedToTarget', inner => settle(attach(inner, appFrame)))
    session.on('Page.windowOpen', followLink)
    // Without it, scripts for new documents do not run in frames of other sites.
    await session.send('Page.enable')
    if (target.targetInfo.targetId === appFrame) await app.connect(session)
    await cookies.watch(session)
    await session.send('Fetch.enable', documentRequests)
    await session.send('Target.setAutoAttach', stopAtStart)
    await resume(session)
  }

  page.on('Target.attachedToTarget', event => settle(attach(event, event.targetInfo.targetId)))
  page.on('Target.detachedFromTarget', ({ targetId }) => targetId && settle(forget(targetId)))
  page.on('Page.frameDetached', ({ frameId, reason }) => {
    if (reason === 'remove') settle(forget(frameId))
  })
  page.on('Page.frameNavigated', ({ frame }) => {
    if (!frame.parentId) for (const frameId of [...embedded.keys()]) settle(forget(frameId))
  })
  await cookies.watch(page)
  await page.send('Target.setAutoAttach', stopAtStart)

  return { guardDocument: (session, event) => guard(session, event, event.frameId) }
}

async function resume(session: CdpSession): Promise<void> {
  await session.send('Runtime.runIfWaitingForDebugger')
}

/** A frame can go away at any moment, and all that is still asked of it then fails. */
function settle(work: Promise<void>): void {
  work.catch(() => undefined)
}
