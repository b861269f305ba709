const elsewhereByPlainHttp = /^http:(?!\/\/(localhost|127\.[\d.]+|\[::1\])([:/?#]|$))/i

type StandIn = (request: Request) => Promise<Response | undefined>
let standIn: StandIn | undefined

/** From now on it is asked first. What it does not answer goes to the network. */
export function setStandIn(answer: StandIn | undefined): void {
  standIn = answer
}

/**
 * The wallet's page came by https, and such a page may ask for plain http only on this machine. For a
 * node in the home network it names https, and the main process turns that back.
 */
export async function fetchAnywhere(address: string, init: RequestInit = {}): Promise<Response> {
  const answer = standIn && (await standIn(new Request(address, init)))
  if (answer) return answer
  const isRefused = globalThis.location?.protocol === 'https:' && elsewhereByPlainHttp.test(address)
  if (!isRefused) return fetch(address, init)
  const headers = new Headers(init.headers)
  headers.set('X-Relay-Scheme', 'http')
  return fetch(address.replace(/^http/i, 'https'), { ...init, headers })
}
