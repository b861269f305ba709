const allowedProtocols = ['http:', 'https:', 'talisokova:', 'talisowallet:', 'mailto:']

/** Opens an address with the system's program for it, when its kind is harmless. */
export async function openExternal(
  url: string,
  openWithSystem: (url: string) => Promise<void>,
): Promise<void> {
  const parsed = URL.canParse(url) ? new URL(url) : undefined
  if (!parsed || !allowedProtocols.includes(parsed.protocol)) {
    console.warn(`Blocked potentially unsafe URL: ${url}`)
    return
  }
  await openWithSystem(parsed.href)
}
