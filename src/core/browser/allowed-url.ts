/** Of links into the wallet. */
export const deepLinkProtocols: readonly string[] = ['talisokova:', 'talisowallet:']
const allowedProtocols = ['http:', 'https:', 'mailto:', ...deepLinkProtocols]

/** Whether the system may open the address. Other schemes can start programs or read files. */
export function isAllowedUrlProtocol(url: string): boolean {
  return URL.canParse(url) && allowedProtocols.includes(new URL(url).protocol)
}
