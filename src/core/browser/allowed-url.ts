const allowedProtocols = ['http:', 'https:', 'talisokova:', 'talisowallet:', 'mailto:']

/** Whether the system may open the address. Other schemes can start programs or read files. */
export function isAllowedUrlProtocol(url: string): boolean {
  return URL.canParse(url) && allowedProtocols.includes(new URL(url).protocol)
}
