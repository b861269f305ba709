import type { Protocol } from 'devtools-protocol'
import type { CdpConnection, CdpSession } from '../browser/cdp-connection.ts'
import type { PausedRequest } from '../network/relay-request.ts'
import { WALLET_SITE } from '../wallet-origin.ts'
import type { WebViewHost } from '../web-view.ts'
import { createAppCookies } from './app-cookies.ts'
import type { FollowLink } from './app-links.ts'
import { createClosedApps } from './closed-apps.ts'
import { createFloodGuard } from './end-floods.ts'
import { type FrameView, openFrameView } from './frame-view.ts'
import { createCookieKeeper } from './keep-cookies.ts'
import { passDocument } from './pass-document.ts'

type AttachedTarget = Protocol.Target.AttachedToTargetEvent

export type WebViewOptions = {
  page: CdpSession
  host?: WebViewHost
  followLink: FollowLink
  /** For the cookies of apps that are closed. */
  cookieFile: string
  /** Whether the browser isolates this page well enough. */
  isContained(url: string): boolean
}

export type WebViewFrames = {
  /** Decides on a document that a frame of the wallet's page loads. */
  guardDocument(session: CdpSession, event: PausedRequest): Promise<void>
  forgetApp(app: string, origins: string[]): Promise<void>
}

/** Documents on their way at once. */
const MOST_ASKED = 100

const guardedRequests: Protocol.Fetch.EnableRequest = {
  patterns: [
    { urlPattern: '*', resourceType: 'Document', requestStage: 'Request' },
    { urlPattern: '*', resourceType: 'Document', requestStage: 'Response' },
    // These only wait for the cookies of earlier answers: an app may just have signed its user in.
    { urlPattern: '*', resourceType: 'Fetch', requestStage: 'Request' },
    { urlPattern: '*', resourceType: 'XHR', requestStage: 'Request' },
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
  { page, host = () => undefined, followLink, cookieFile, isContained }: WebViewOptions,
): Promise<WebViewFrames> {
  const embedded = new Map<string, Promise<FrameView | undefined>>()
  const { browser } = connection
  const cookies = createCookieKeeper(page)
  const [jars, closedApps] = await Promise.all([
    createAppCookies(page, cookieFile),
    createClosedApps(connection),
  ])
  /** By the requests for their documents, which the wallet's page makes for apps. */
  const askedBy = new Map<string, { app: FrameView; url: string }>()

  const listOpen = async () => (await Promise.all(embedded.values())).filter(view => !!view)
  const expectEnds = async () => {
    for (const app of await listOpen()) app.expectEnd()
  }
  const watchFloods = createFloodGuard(
    browser,
    () => embedded.size > 0,
    () => settle(expectEnds()),
  )

  const openView = async (frameId: string) => {
    const view = await openFrameView(connection, page, frameId, host)
    if (!view) return
    const others = [...embedded.keys()].filter(other => other !== frameId)
    await Promise.all(others.map(forgetIfGone))
    await jars.enter(view.app)
    return view
  }
  const findEmbedded = (frameId: string) => {
    // An app that is left at once fails to open, and must not hold up whoever asks for all of them.
    const found = embedded.get(frameId) ?? openView(frameId).catch(() => undefined)
    embedded.set(frameId, found)
    return found
  }

  const forget = async (frameId: string) => {
    const opening = embedded.get(frameId)
    embedded.delete(frameId)
    const view = await opening
    if (!view) return
    view.rules.closed?.()
    settle(endWorkers(browser, listOpen()))
    await jars.leave(view.app)
    // Until now, it could still tell its own server that it was left.
    closedApps.close(frameId)
  }

  /** The browser tells of it only when the app's pages have ended, which they can put off. */
  const forgetIfGone = async (frameId: string) => {
    if (!(await isDone(page.send('DOM.getFrameOwner', { frameId })))) await forget(frameId)
  }

  /** `appFrame` is the frame of the whole app; the document may be that of a frame inside it. */
  const guard = async (session: CdpSession, event: PausedRequest, appFrame: string) => {
    const { requestId, networkId, frameId, request, resourceType } = event
    if (resourceType !== 'Document') {
      await cookies.settled()
      await session.send('Fetch.continueRequest', { requestId })
      return
    }
    const kind = frameId === appFrame ? 'main' : 'sub'
    const app = await findEmbedded(appFrame)
    await cookies.settled()
    if (app && isContained(request.url) && app.rules.mayLoad(request.url, kind)) {
      jars.notePage(app.app, request.url)
      if (networkId) askedBy.set(networkId, { app, url: request.url })
      const [oldest = ''] = askedBy.keys()
      if (askedBy.size > MOST_ASKED) askedBy.delete(oldest)
      const passing = passDocument(session, event, kind === 'main')
      if (await isDone(passing)) return
      // Its process has ended before the request came here: nobody else tells.
      if (!embedded.has(appFrame)) return
    } else {
      // The app stays where it is. Any other reason would show an error page in its place.
      await session.send('Fetch.failRequest', { requestId, errorReason: 'Aborted' })
    }
    if (kind === 'main' && !app?.hasLoaded()) app?.report({ type: 'failed', url: request.url })
  }

  const attach = async (target: AttachedTarget, appFrame: string) => {
    const session = connection.session(target.sessionId)
    // Workers stop at their start, too, but have nothing to wait for.
    if (target.targetInfo.type !== 'iframe') return resume(session)
    const app = await findEmbedded(appFrame)
    // Nobody vouches for this frame: it stays stopped before its first line.
    if (!app) return
    closedApps.noteFrame(appFrame, target.targetInfo.targetId)
    await watchFloods()
    session.on('Fetch.requestPaused', event => settle(guard(session, event, appFrame)))
    session.on('Target.attachedToTarget', inner => settle(attach(inner, appFrame)))
    session.on('Page.frameAttached', ({ frameId }) => closedApps.noteFrame(appFrame, frameId))
    session.on('Page.windowOpen', followLink)
    // Without it, scripts for new documents do not run in frames of other sites.
    await session.send('Page.enable')
    if (target.targetInfo.targetId === appFrame) await app.connect(session)
    await cookies.watch(session, cookie => jars.noteCookie(app.app, cookie))
    await session.send('Fetch.enable', guardedRequests)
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
  await cookies.watch(page, (cookie, requestId) => {
    const asked = askedBy.get(requestId)
    if (asked) jars.noteCookie(asked.app.app, cookie)
  })
  page.on('Network.loadingFailed', ({ requestId }) => {
    const asked = askedBy.get(requestId)
    asked?.app.loseDocument(asked.url)
  })
  await page.send('Target.setAutoAttach', stopAtStart)

  return {
    guardDocument: (session, event) => guard(session, event, event.frameId),
    forgetApp: async (app, origins) => {
      await jars.forget(app)
      for (const origin of origins) {
        // What pages of this origin have stored within the wallet's page.
        const storageKey = `${new URL(origin).origin}/^0${WALLET_SITE}`
        await page.send('Storage.clearDataForStorageKey', { storageKey, storageTypes: 'all' })
      }
    },
  }
}

/** Those of closed apps would go on behind the wallet. */
async function endWorkers(browser: CdpSession, open: Promise<FrameView[]>): Promise<void> {
  const origins = (await open).map(view => getOrigin(view.url()))
  const { targetInfos } = await browser.send('Target.getTargets')
  for (const { type, url, targetId } of targetInfos) {
    if (type !== 'service_worker' || origins.includes(getOrigin(url))) continue
    await browser.send('Target.closeTarget', { targetId })
  }
}

const getOrigin = (url: string) => (URL.canParse(url) ? new URL(url).origin : undefined)

async function resume(session: CdpSession): Promise<void> {
  await session.send('Runtime.runIfWaitingForDebugger')
}

const isDone = (work: Promise<unknown>) =>
  work.then(
    () => true,
    () => false,
  )

/** A frame can go away at any moment, and all that is still asked of it then fails. */
function settle(work: Promise<void>): void {
  work.catch(() => undefined)
}
