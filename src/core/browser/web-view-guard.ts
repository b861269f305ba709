/**
 * Whether an embedded app may go to an address. An entry is a scheme and host ("https://a.b"), any
 * host of a scheme ("https://", "https://*") or any sub-domain ("https://*.a.b").
 */
export function webviewGuard(url: string, allowed: string[]): boolean {
  if (!isWebAddress(url)) return false
  const { protocol, host } = new URL(url)
  const scheme = `${protocol}//`
  const wildcard = `${scheme}*.`
  return allowed.some(
    entry =>
      entry === scheme + host ||
      entry === scheme ||
      entry === `${scheme}*` ||
      (entry.length > wildcard.length &&
        entry.startsWith(wildcard) &&
        host.endsWith(entry.slice(wildcard.length - 1))),
  )
}

export function isWebAddress(url: string): boolean {
  return URL.canParse(url) && ['http:', 'https:'].includes(new URL(url).protocol)
}

/** As much of an address as a report may hold. */
export function getReportedOrigin(url: string): string {
  if (!URL.canParse(url)) return 'invalid'
  return isWebAddress(url) ? new URL(url).origin : new URL(url).protocol
}
