import { track } from '#core/analytics/track.ts'
import { deepLinkProtocols, isAllowedUrlProtocol } from '#core/browser/allowed-url.ts'
import { type WalletApiRequestHandlers, wrapCustomHandler } from '../server/wallet-api-server.ts'

/** Milliseconds. An app could fill the user's screen with windows. */
const SHORTEST_PAUSE = 1000

type DeeplinkHooks = {
  uiHooks: { 'custom.deeplink.open': (link: { url: string }) => unknown }
  /** Just now, in the wallet or in the app. */
  hasUserClicked(): boolean
}

/**
 * Opens links. What must not be opened is dropped without a word to the app, as is what would lead the
 * user out of the wallet without a click.
 */
export function deeplinkOpenHandler({
  uiHooks,
  hasUserClicked,
}: DeeplinkHooks): WalletApiRequestHandlers {
  let lastOpened = Number.NEGATIVE_INFINITY
  return {
    'custom.deeplink.open': wrapCustomHandler<{ url?: unknown }>(async params => {
      const url = params?.url
      if (typeof url !== 'string') return
      if (!isAllowedUrlProtocol(url)) {
        console.warn('Blocked unsafe custom.deeplink.open URL')
        void track('custom.deeplink.open blocked', { reason: 'scheme' })
        return
      }
      const staysInWallet = deepLinkProtocols.includes(new URL(url).protocol)
      if (!staysInWallet && !hasUserClicked()) return
      const now = performance.now()
      if (now - lastOpened < SHORTEST_PAUSE) return
      lastOpened = now
      await uiHooks['custom.deeplink.open']({ url: withoutRecipient(url) })
    }),
  }
}

/**
 * A link into the wallet must not fill in the wallet's own payment: the user would not know that an app
 * wants it. Apps ask for payments by questions that name them.
 */
export function withoutRecipient(link: string): string {
  const url = new URL(link)
  if (!deepLinkProtocols.includes(url.protocol)) return link
  url.searchParams.delete('recipient')
  return url.href
}
