import type { Protocol } from 'devtools-protocol'
import type { CdpConnection, CdpSession } from '../browser/cdp-connection.ts'
import type { PausedRequest } from '../network/relay-request.ts'
import type { WebViewHost, WebViewRules } from '../web-view.ts'
import { allowFraming } from './allow-framing.ts'
import { createCookieJar } from './cookie-jar.ts'
import { createFrameView, type FrameView } from './frame-view.ts'
import { trackOpenedWindows } from './opened-windows.ts'

type AttachedTarget = Protocol.Target.AttachedToTargetEvent
type Embedded = { view: FrameView; rules: WebViewRules }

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

/** Gives each embedded app in the wallet's page its bridge, and asks its guard before each document. */
export async function hostWebViews(
  connection: CdpConnection,
  page: CdpSession,
  host: WebViewHost = () => undefined,
): Promise<WebViewFrames> {
  const embedded = new Map<string, Promise<Embedded | undefined>>()
  const cookies = createCookieJar()

  const findEmbedded = (frameId: string) => {
    const found = embedded.get(frameId) ?? openView(connection, page, frameId, host)
    embedded.set(frameId, found)
    return found
  }

  const forget = async (frameId: string) => {
    const app = await embedded.get(frameId)
    embedded.delete(frameId)
    app?.rules.closed?.()
  }

  /** `appFrame` is the frame of the whole app; the document may be that of a frame inside it. */
  const guard = async (session: CdpSession, event: PausedRequest, appFrame: string) => {
    const { requestId, frameId, request } = event
    const kind = frameId === appFrame ? 'main' : 'sub'
    const app = await findEmbedded(appFrame)
    await cookies.settled()
    if (app?.rules.mayLoad(request.url, kind)) {
      await passDocument(session, event, kind === 'main')
    } else {
      await session.send('Fetch.failRequest', { requestId, errorReason: 'BlockedByClient' })
    }
  }

  const attach = async (target: AttachedTarget, appFrame: string) => {
    const session = connection.session(target.sessionId)
    // Workers stop at their start, too, but have nothing to wait for.
    if (target.targetInfo.type !== 'iframe') return resume(session)
    const app = await findEmbedded(appFrame)
    // Nobody vouches for this frame: it stays stopped before its first line.
    if (!app) return
    session.on('Fetch.requestPaused', event => settle(guard(session, event, appFrame)))
    session.on('Target.attachedToTarget', inner => settle(attach(inner, appFrame)))
    if (target.targetInfo.targetId === appFrame) await app.view.connect(session, app.rules)
    await cookies.watch(session)
    await session.send('Fetch.enable', documentRequests)
    await session.send('Target.setAutoAttach', stopAtStart)
    await resume(session)
  }

  page.on('Target.attachedToTarget', event => settle(attach(event, event.targetInfo.targetId)))
  page.on('Target.detachedFromTarget', ({ targetId }) => targetId && settle(forget(targetId)))
  page.on('Page.frameNavigated', ({ frame }) => {
    if (!frame.parentId) for (const frameId of [...embedded.keys()]) settle(forget(frameId))
  })
  trackOpenedWindows(connection, async frameId => (await embedded.get(frameId))?.rules)
  await cookies.watch(page)
  await page.send('Target.setAutoAttach', stopAtStart)

  return { guardDocument: (session, event) => guard(session, event, event.frameId) }
}

async function resume(session: CdpSession): Promise<void> {
  await session.send('Runtime.runIfWaitingForDebugger')
}

async function openView(
  connection: CdpConnection,
  page: CdpSession,
  frameId: string,
  host: WebViewHost,
): Promise<Embedded | undefined> {
  const view = await createFrameView(connection, page, frameId)
  const rules = view.id ? host(view) : undefined
  return rules && { view, rules }
}

async function passDocument(
  session: CdpSession,
  { requestId, responseStatusCode, responseHeaders = [] }: PausedRequest,
  isApp: boolean,
): Promise<void> {
  const isPage = responseStatusCode !== undefined && !isRedirect(responseStatusCode)
  const headers = isApp && isPage ? allowFraming(responseHeaders) : undefined
  if (!headers || !isPage) {
    await session.send('Fetch.continueRequest', { requestId })
    return
  }
  // Changed headers alone are not enough: the browser has judged the answer already.
  const { body, base64Encoded } = await session.send('Fetch.getResponseBody', { requestId })
  await session.send('Fetch.fulfillRequest', {
    requestId,
    responseCode: responseStatusCode,
    responseHeaders: headers.filter(({ name }) => !/^content-(encoding|length)$/i.test(name)),
    body: base64Encoded ? body : Buffer.from(body).toString('base64'),
  })
}

function isRedirect(status: number): boolean {
  return status >= 300 && status < 400
}

/** A frame can go away at any moment, and all that is still asked of it then fails. */
function settle(work: Promise<void>): void {
  work.catch(() => undefined)
}
