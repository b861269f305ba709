import type { NavigateFunction } from 'react-router'
import { deepLinkProtocols } from '#core/browser/allowed-url.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'

/** Lets the page that a deep link opens know where the card stood. */
export function appendDeeplinkLocation(
  link: string | undefined,
  location: string | undefined,
): string | undefined {
  if (!link) return undefined
  if (!location || !URL.canParse(link)) return link
  const url = new URL(link)
  if (!deepLinkProtocols.includes(url.protocol)) return link
  url.searchParams.set('deeplinkLocation', location)
  return url.href
}

const WITHIN_THE_WALLET = /^taliso-kova:\/{0,2}/

export function openContentCardLink(url: string, navigate: NavigateFunction): void {
  if (WITHIN_THE_WALLET.test(url)) {
    void navigate(url.replace(WITHIN_THE_WALLET, '/'), { state: { source: 'banner' } })
  } else openURL(url)
}
