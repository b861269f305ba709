import type { Protocol } from 'devtools-protocol'
import type { CdpSession } from '../browser/cdp-connection.ts'

type Cookie = Protocol.Network.Cookie

export type CookieJar = {
  /** Keeps the cookies that come with the answers to this session's requests. */
  watch(session: CdpSession): Promise<void>
  /** Resolves once all that came until now are kept. */
  settled(): Promise<unknown>
}

/**
 * An embedded app is a page of its own that merely looks like a frame. The browser drops its cookies
 * as those of a third party, so that nobody could stay signed in: the jar puts them back, for the time
 * inside the wallet.
 */
export function createCookieJar(): CookieJar {
  let keeping: Promise<unknown> = Promise.resolve()
  return {
    async watch(session) {
      session.on('Network.responseReceivedExtraInfo', ({ blockedCookies, cookiePartitionKey }) => {
        // What the wallet itself loads from elsewhere needs no cookies.
        if (!cookiePartitionKey?.hasCrossSiteAncestor) return
        const kept = blockedCookies
          .filter(({ blockedReasons }) => blockedReasons.every(isForThirdParties))
          .flatMap(({ cookie }) => cookie ?? [])
          .map(cookie => session.send('Network.setCookie', toRequest(cookie, cookiePartitionKey)))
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

function toRequest(
  { name, value, domain, path, session, expires, httpOnly }: Cookie,
  partitionKey: Protocol.Network.CookiePartitionKey,
): Protocol.Network.SetCookieRequest {
  const isForSubdomains = domain.startsWith('.')
  return {
    name,
    value,
    path,
    httpOnly,
    partitionKey,
    url: `https://${isForSubdomains ? domain.slice(1) : domain}${path}`,
    ...(isForSubdomains && { domain }),
    // One that has expired goes, as when the user signs out.
    ...(!session && { expires: Math.max(0, expires) }),
    sameSite: 'None',
    secure: true,
  }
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
