import { isAllowedUrlProtocol, toHarmlessUrl } from '#core/browser/allowed-url.ts'

/** Opens an address with the system's program for it, when its kind is harmless. */
export async function openExternal(
  url: string,
  openWithSystem: (url: string) => Promise<void>,
): Promise<void> {
  if (!isAllowedUrlProtocol(url)) {
    console.warn(`Blocked potentially unsafe URL: ${url}`)
    return
  }
  await openWithSystem(toHarmlessUrl(url))
}
