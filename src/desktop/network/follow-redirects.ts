import { lookup } from 'node:dns/promises'
import { BlockList, isIPv6 } from 'node:net'

/** As browsers have it. */
const MOST_REDIRECTS = 20
const withoutBody = /^(content-.*|transfer-encoding)$/i
const credentials = ['authorization', 'cookie', 'proxy-authorization']

const thisMachine = new BlockList()
thisMachine.addSubnet('127.0.0.0', 8)
thisMachine.addAddress('0.0.0.0')
thisMachine.addAddress('::1', 'ipv6')
thisMachine.addAddress('::', 'ipv6')

/**
 * Node's `fetch`, but a service elsewhere cannot lead the request to one on this machine, which would
 * take it for the wallet's own.
 */
export async function fetchFromElsewhere(request: Request): Promise<Response> {
  let next = request
  for (let count = 0; count <= MOST_REDIRECTS; count++) {
    const response = await fetch(next.clone(), { redirect: 'manual' })
    const location = response.headers.get('location')
    if (!location || ![301, 302, 303, 307, 308].includes(response.status)) return response
    await response.body?.cancel()
    const url = new URL(location, next.url)
    if (!/^https?:$/.test(url.protocol)) throw new TypeError(`a redirect to ${url.protocol}`)
    if ((await isHere(url)) && !(await isHere(new URL(next.url)))) {
      throw new TypeError('a redirect from elsewhere to this machine')
    }
    next = await redirect(next, url, response.status)
  }
  throw new TypeError('too many redirects')
}

async function isHere({ hostname }: URL): Promise<boolean> {
  const name = hostname.replace(/^\[|\]$/g, '')
  // Behind a proxy, only the proxy may know a name.
  const addresses = await lookup(name, { all: true }).catch(() => [])
  return addresses.some(({ address }) =>
    thisMachine.check(address, isIPv6(address) ? 'ipv6' : 'ipv4'),
  )
}

async function redirect(request: Request, url: URL, status: number): Promise<Request> {
  const { method, headers } = request
  const becomesGet = status === 303 ? method !== 'HEAD' : status < 303 && method === 'POST'
  const isForeign = url.origin !== new URL(request.url).origin
  const kept = [...headers].filter(
    ([name]) =>
      !(becomesGet && withoutBody.test(name)) && !(isForeign && credentials.includes(name)),
  )
  if (becomesGet) return new Request(url, { method: 'GET', headers: kept })
  const body = request.body ? await request.arrayBuffer() : undefined
  return new Request(url, { method, headers: kept, body })
}
