import type { Protocol } from 'devtools-protocol'
import type { CdpSession } from '../browser/cdp-connection.ts'
import type { CompiledScript } from '../browser/compiled-script.ts'
import type { LargeAnswers } from '../ipc/large-answers.ts'
import { WALLET_ORIGIN } from '../wallet-origin.ts'
import { readPageFile, toPageFile } from './page-files.ts'
import { type Answer, type PausedRequest, relayRequest, type SendRequest } from './relay-request.ts'

/**
 * Answers every request to the wallet's origin from the built files, also those of its workers.
 * Only the window itself gets a document: nothing else may start a second wallet.
 */
export async function servePage(
  browser: CdpSession,
  pageId: string,
  directory: string,
  largeAnswers: LargeAnswers,
  deliver: CompiledScript['deliver'],
) {
  browser.on('Fetch.requestPaused', async event => {
    const isForeign = event.resourceType === 'Document' && event.frameId !== pageId
    if (isForeign) return refuse(browser, event)
    const { url } = event.request
    const answer = largeAnswers.read(new URL(url).pathname)
    const file = answer ? toPageFile(answer, '.json') : await readPageFile(directory, url)
    const response = {
      responseCode: file.status,
      responseHeaders: Object.entries(file.headers).map(([name, value]) => ({ name, value })),
      body: file.body,
    }
    await deliver(() => fulfill(browser, event, response))
  })
  await browser.send('Fetch.enable', { patterns: [{ urlPattern: `${WALLET_ORIGIN}/*` }] })
}

type PageRequests = {
  page: CdpSession
  pageId: string
  /** The only document that the window shows. */
  address: string
  sendRequest: SendRequest
  /** Decides on the documents of frames. */
  guardDocument(session: CdpSession, event: PausedRequest): Promise<void>
}

/** What the wallet's page asks of other origins goes through the main process. */
export async function relayRequests(requests: PageRequests) {
  const { page, pageId, address, sendRequest, guardDocument } = requests
  const pass = ({ requestId }: PausedRequest) =>
    page.send('Fetch.continueRequest', { requestId }).catch(ignoreGone)

  const answerDocument = async (event: PausedRequest) => {
    if (event.frameId !== pageId) {
      // The frame may be gone before its guard has answered.
      await guardDocument(page, event).catch(() => refuse(page, event))
    } else if (event.request.url === address) {
      await pass(event)
    } else {
      // Any other reason would show an error page in the wallet's place.
      await refuse(page, event, 'Aborted')
    }
  }

  page.on('Fetch.requestPaused', async event => {
    if (event.resourceType === 'Document') return answerDocument(event)
    if (event.request.url.startsWith(`${WALLET_ORIGIN}/`)) return pass(event)
    // Whatever might take the place of the wallet's page asks for nobody.
    if (new Headers(event.request.headers).get('origin') !== WALLET_ORIGIN) {
      return refuse(page, event)
    }
    const answer = await relayRequest(event, sendRequest).catch(() => undefined)
    if (answer) await fulfill(page, event, answer)
    else await refuse(page, event, 'ConnectionFailed')
  })
  await page.send('Fetch.enable', {
    patterns: [
      { urlPattern: '*', resourceType: 'XHR' },
      { urlPattern: '*', resourceType: 'Fetch' },
      { urlPattern: '*', resourceType: 'Document' },
      { urlPattern: '*', resourceType: 'Document', requestStage: 'Response' },
    ],
  })
}

async function fulfill(session: CdpSession, { requestId }: PausedRequest, answer: Answer) {
  // The protocol's types know bytes only as base64.
  const request = { requestId, ...answer } as object as Protocol.Fetch.FulfillRequestRequest
  await session.send('Fetch.fulfillRequest', request).catch(ignoreGone)
}

async function refuse(
  session: CdpSession,
  { requestId }: PausedRequest,
  errorReason: Protocol.Network.ErrorReason = 'BlockedByClient',
) {
  await session.send('Fetch.failRequest', { requestId, errorReason }).catch(ignoreGone)
}

/** The page gives up requests when it is left; there is nobody to answer then. */
function ignoreGone(): void {}
