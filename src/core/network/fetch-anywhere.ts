const elsewhereByPlainHttp = /^http:(?!\/\/(localhost|127\.[\d.]+|\[::1\])([:/?#]|$))/i

/**
 * The wallet's page came by https, and such a page may ask for plain http only on this machine. For a
 * node in the home network it names https, and the main process turns that back.
 */
export function fetchAnywhere(address: string, init: RequestInit = {}): Promise<Response> {
  const isRefused = globalThis.location?.protocol === 'https:' && elsewhereByPlainHttp.test(address)
  if (!isRefused) return fetch(address, init)
  const headers = new Headers(init.headers)
  headers.set('X-Relay-Scheme', 'http')
  return fetch(address.replace(/^http/i, 'https'), { ...init, headers })
}
