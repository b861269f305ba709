import { track } from '#core/analytics/track.ts'
import { isAllowedUrlProtocol } from '#core/browser/allowed-url.ts'
import { getUrlOrigin } from '#core/browser/url-origin.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'

/** Opens a page outside the wallet. An empty event name reports nothing. */
export function openURL(
  url: string,
  eventName = 'OpenURL',
  properties: Record<string, unknown> = {},
  /** Of a sensitive address only the site is reported. */
  { sensitive = false }: { sensitive?: boolean } = {},
): void {
  if (!isAllowedUrlProtocol(url)) {
    console.warn(`Blocked potentially unsafe URL: ${url}`)
    return
  }
  if (eventName) {
    void track(eventName, { ...properties, url: sensitive ? getUrlOrigin(url) : url })
  }
  getWindowBridge()
    .shell.openExternal(url)
    // The system shows its own failures; the log helps when it shows none.
    .catch(error => appLogger.warn('a link could not be opened', error))
}
