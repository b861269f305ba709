import type { Protocol } from 'devtools-protocol'
import { WALLET_ORIGIN } from '../wallet-origin.ts'

export type SendRequest = (request: Request) => Promise<Response>
export type PausedRequest = Protocol.Fetch.RequestPausedEvent
export type Answer = Omit<Protocol.Fetch.FulfillRequestRequest, 'requestId' | 'body'> & {
  body?: Uint8Array
}

// The browser makes these for the page; they describe the browser, not the request.
const browserHeaders = /^(origin|referer|user-agent|host|content-length|sec-.*)$/i
/** A page cannot name an origin itself, and some services let in only a certain one. */
const originHeader = /^x-relay-origin$/i
/** Nor can it read or set a cookie, by which some services keep to one of their machines. */
const cookieHeader = /^x-relay-cookie$/i
/** Nor may it ask for plain http, as nodes in a home network speak it (see `fetchAnywhere`). */
const schemeHeader = /^x-relay-scheme$/i
// The body arrives unpacked and whole.
const transferHeaders =
  /^(content-encoding|content-length|transfer-encoding|connection|set-cookie)$/i
const permissionHeaders = /^access-control-/i
/** In bytes. An answer that never ends must not take all memory. */
const LARGEST_ANSWER = 32 * 1024 * 1024
/** Nor may hundreds of them at once, as when a service is asked about each address. */
const MOST_AT_ONCE = 8 * LARGEST_ANSWER
let bytesAtOnce = 0

/**
 * Nodes and explorers give no permission to the wallet's origin. So the main process sends the
 * request of the wallet's page and adds the permission to the answer.
 */
export async function relayRequest(event: PausedRequest, send: SendRequest): Promise<Answer> {
  if (event.request.method === 'OPTIONS') return permitRequest(event)
  const response = await send(readRequest(event))
  const headers = [...response.headers].filter(
    ([name]) => !transferHeaders.test(name) && !permissionHeaders.test(name),
  )
  const cookie = response.headers.get('set-cookie')
  if (cookie) headers.push(['x-relay-cookie', cookie])
  return {
    responseCode: response.status,
    responsePhrase: response.statusText || undefined,
    responseHeaders: toEntries([
      ...headers,
      ...originPermission,
      ['access-control-expose-headers', headers.map(([name]) => name).join(', ')],
    ]),
    body: await readBody(response),
  }
}

async function readBody({ body }: Response): Promise<Uint8Array> {
  const chunks: Uint8Array[] = []
  let length = 0
  try {
    for await (const chunk of body ?? []) {
      chunks.push(chunk)
      length += chunk.length
      bytesAtOnce += chunk.length
      if (length > LARGEST_ANSWER || bytesAtOnce > MOST_AT_ONCE)
        throw new RangeError('the answer is too large')
    }
    return Buffer.concat(chunks)
  } finally {
    bytesAtOnce -= length
  }
}

const originPermission: [string, string][] = [
  ['access-control-allow-origin', WALLET_ORIGIN],
  ['access-control-allow-credentials', 'true'],
]

function permitRequest({ request }: PausedRequest): Answer {
  const asked = new Headers(request.headers)
  return {
    responseCode: 204,
    responseHeaders: toEntries([
      ...originPermission,
      ['access-control-allow-methods', asked.get('access-control-request-method') ?? '*'],
      ['access-control-allow-headers', asked.get('access-control-request-headers') ?? '*'],
      ['access-control-max-age', '600'],
    ]),
  }
}

function readRequest({ request }: PausedRequest): Request {
  const entries = Object.entries(request.headers)
  const isPlain = entries.some(([name, value]) => schemeHeader.test(name) && value === 'http')
  const headers = entries
    .filter(([name]) => !browserHeaders.test(name) && !schemeHeader.test(name))
    .map(([name, value]): [string, string] => [toRealName(name), value])
  // `postData` is text and loses bytes.
  const parts = (request.postDataEntries ?? []).map(({ bytes = '' }) =>
    Buffer.from(bytes, 'base64'),
  )
  return new Request(isPlain ? request.url.replace(/^https:/, 'http:') : request.url, {
    method: request.method,
    headers,
    body: request.hasPostData ? Buffer.concat(parts) : undefined,
  })
}

function toRealName(name: string): string {
  if (originHeader.test(name)) return 'origin'
  return cookieHeader.test(name) ? 'cookie' : name
}

function toEntries(headers: [string, string][]): Protocol.Fetch.HeaderEntry[] {
  return headers.map(([name, value]) => ({ name, value }))
}
