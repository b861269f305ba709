import type { AnalyticsProperties } from '#core/analytics/analytics-hub.ts'
import { getEnv } from '#core/env/env.ts'

/** All that the wallet asks of the product analytics. */
export type AnalyticsService = {
  identify(userId: string, properties: AnalyticsProperties): Promise<unknown>
  track(name: string, properties: AnalyticsProperties): Promise<unknown>
}

/** Undefined where the deployment has no analytics. */
export async function connectAnalyticsService(
  hasConsent: () => boolean,
): Promise<AnalyticsService | undefined> {
  const address = getEnv('ANALYTICS_API_URL')
  const writeKey = getEnv('ANALYTICS_WRITE_KEY')
  if (!address || !writeKey) return undefined
  const { protocol, host, pathname } = new URL(address)
  const { AnalyticsBrowser } = await import('@segment/analytics-next')

  const [client] = await AnalyticsBrowser.load(
    {
      writeKey,
      // Settings of our own: those from the service could name further scripts to load.
      cdnSettings: { integrations: { 'Segment.io': { apiKey: writeKey } }, metrics: noMetrics },
    },
    {
      disableClientPersistence: true,
      useQueryString: false,
      integrations: {
        'Segment.io': {
          apiHost: `${host}${pathname}`.replace(/\/$/, ''),
          protocol: protocol === 'http:' ? 'http' : 'https',
          deliveryStrategy: { config: { headers: () => refuseWithout(hasConsent()) } },
        },
      },
    },
  )
  return {
    identify: (userId, properties) => client.identify(userId, properties, { context }),
    track: (name, properties) => client.track(name, properties, { context }),
  }
}

/** Asked before each request: what could not be sent is tried again, maybe when consent has ended. */
function refuseWithout(consent: boolean): Record<string, string> {
  if (!consent) throw new Error('the user no longer agrees')
  return {}
}

const noMetrics = { sampleRate: 0 }

/** The page's address holds the user's folder and account ids: it must not go along. */
const context = {
  ip: '0.0.0.0',
  page: { path: '/', referrer: '', search: '', title: 'Taliso Wallet', url: '' },
}
