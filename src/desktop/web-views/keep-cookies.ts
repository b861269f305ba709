import type { Protocol } from 'devtools-protocol'
import type { CdpSession } from '../browser/cdp-connection.ts'
import { toSetRequest } from './app-cookies.ts'

type Cookie = Protocol.Network.Cookie

export type CookieKeeper = {
  /** Keeps the cookies that come with the answers to this session's requests, and reports them. */
  watch(session: CdpSession, report: (cookie: Cookie, requestId: string) => void): Promise<void>
  /** Resolves once all that came until now are kept. */
  settled(): Promise<unknown>
}

/**
 * An embedded app is a page of its own that merely looks like a frame. The browser drops its cookies
 * as those of a third party, so that nobody could stay signed in. Here they are put back, for the time
 * inside the wallet.
 *
 * `page` is the session of the wallet's page. It puts them back, since a frame that is gone by then would
 * never answer, and all that waits for cookies would wait for ever.
 */
export function createCookieKeeper(page: CdpSession): CookieKeeper {
  let keeping: Promise<unknown> = Promise.resolve()
  return {
    async watch(session, report) {
      session.on('Network.responseReceivedExtraInfo', event => {
        const { requestId, blockedCookies, cookiePartitionKey } = event
        // What the wallet itself loads from elsewhere needs no cookies.
        if (!cookiePartitionKey?.hasCrossSiteAncestor) return
        const kept = blockedCookies
          .filter(({ blockedReasons }) => blockedReasons.every(isForThirdParties))
          .flatMap(({ cookie }) => cookie ?? [])
          .map(cookie => {
            report(cookie, requestId)
            return page.send('Network.setCookie', toSetRequest(cookie, cookiePartitionKey))
          })
        keeping = Promise.allSettled([keeping, ...kept])
      })
      // Bodies are of no interest, and would take memory.
      await session.send('Network.enable', { maxTotalBufferSize: 0, maxResourceBufferSize: 0 })
      await session.send('Page.addScriptToEvaluateOnNewDocument', {
        source: `(${keepOwnCookies})()`,
      })
    },
    settled: () => keeping,
  }
}

function isForThirdParties(reason: Protocol.Network.SetCookieBlockedReason): boolean {
  return /^(UserPreferences|ThirdParty|SameSite(Strict|Lax|Unspecified)|SchemefulSameSite)/.test(
    reason,
  )
}

/** Runs in the app's page as text, for the cookies that its own scripts write. */
function keepOwnCookies(): void {
  const cookie = Object.getOwnPropertyDescriptor(Document.prototype, 'cookie')
  if (window === window.top || !cookie) return
  Object.defineProperty(Document.prototype, 'cookie', {
    ...cookie,
    set(text: string) {
      cookie.set?.call(this, `${text}; SameSite=None; Secure; Partitioned`)
    },
  })
}
