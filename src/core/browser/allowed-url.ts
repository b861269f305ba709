/** Of links into the wallet. */
export const deepLinkProtocols: readonly string[] = ['talisokova:', 'talisowallet:']
const allowedProtocols = ['http:', 'https:', 'mailto:', ...deepLinkProtocols]

/**
 * The address as the system gets it. A mail has a subject and a text at most: some programs would also
 * attach files of the user that it names.
 */
export function toHarmlessUrl(address: string): string {
  const url = new URL(address)
  if (url.protocol !== 'mailto:') return url.href
  const fields = ['subject', 'body'].flatMap(name => {
    const text = url.searchParams.get(name)
    return text === null ? [] : `${name}=${encodeURIComponent(text)}`
  })
  return [`mailto:${url.pathname}`, fields.join('&')].filter(Boolean).join('?')
}

/** Whether the system may open the address. Other schemes can start programs or read files. */
export function isAllowedUrlProtocol(url: string): boolean {
  return URL.canParse(url) && allowedProtocols.includes(new URL(url).protocol)
}
