import { type NetworkRequest, network } from './network.ts'

/** Milliseconds. What a library stops by itself does not look like a failure of the network. */
const LONGEST_WAIT = 60_000

/**
 * A `fetch` for chain libraries that take one, with the limits and errors of `network`: what a
 * service refuses is thrown, not answered. An answer is read whole, so it cannot be a stream.
 */
export async function networkFetch(
  input: RequestInfo | URL,
  init?: RequestInit,
  { isQuestion }: Pick<NetworkRequest, 'isQuestion'> = {},
): Promise<Response> {
  const request = new Request(input, init)
  const body = new Uint8Array(await request.arrayBuffer())
  const { status, data, headers } = await network<Uint8Array<ArrayBuffer>>({
    method: request.method,
    url: request.url,
    headers: Object.fromEntries(request.headers),
    data: body.length > 0 ? body : undefined,
    signal: request.signal,
    asBytes: true,
    timeout: LONGEST_WAIT,
    isQuestion,
  })
  // Statuses without a body, such as 204, refuse an empty one.
  return new Response(data.length > 0 ? data : null, { status, headers })
}
