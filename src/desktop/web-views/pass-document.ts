import type { CdpSession } from '../browser/cdp-connection.ts'
import type { PausedRequest } from '../network/relay-request.ts'
import { allowFraming } from './allow-framing.ts'

/** In bytes. */
const LARGEST_DOCUMENT = 16 * 1024 * 1024

/** Of a gateway that does not reach the app. Its page would tell the user less than the wallet does. */
const UNREACHED: readonly (number | undefined)[] = [502, 503, 504]

/** Lets a frame have its document, also where a header of it refuses to be framed. */
export async function passDocument(
  session: CdpSession,
  { requestId, responseStatusCode, responseHeaders = [] }: PausedRequest,
  isApp: boolean,
): Promise<void> {
  if (isApp && UNREACHED.includes(responseStatusCode)) {
    await session.send('Fetch.failRequest', { requestId, errorReason: 'ConnectionFailed' })
    return
  }
  const isPage = responseStatusCode !== undefined && !isRedirect(responseStatusCode)
  const headers = isApp && isPage ? allowFraming(responseHeaders) : undefined
  if (!headers || !isPage) {
    await session.send('Fetch.continueRequest', { requestId })
    return
  }
  // Changed headers alone are not enough: the browser has judged the answer already.
  const body = await readBody(session, requestId)
  if (!body) {
    await session.send('Fetch.failRequest', { requestId, errorReason: 'Failed' })
    return
  }
  await session.send('Fetch.fulfillRequest', {
    requestId,
    responseCode: responseStatusCode,
    responseHeaders: headers.filter(({ name }) => !/^content-(encoding|length)$/i.test(name)),
    body: body.toString('base64'),
  })
}

function isRedirect(status: number): boolean {
  return status >= 300 && status < 400
}

/** Nothing when it is too large: it must not take the memory of this process. */
async function readBody(session: CdpSession, requestId: string): Promise<Buffer | undefined> {
  const { stream: handle } = await session.send('Fetch.takeResponseBodyAsStream', { requestId })
  const chunks: Buffer[] = []
  let length = 0
  try {
    while (length <= LARGEST_DOCUMENT) {
      const { data, base64Encoded, eof } = await session.send('IO.read', { handle })
      const chunk = Buffer.from(data, base64Encoded ? 'base64' : 'utf8')
      chunks.push(chunk)
      length += chunk.length
      if (eof) return Buffer.concat(chunks)
    }
  } finally {
    await session.send('IO.close', { handle })
  }
}
