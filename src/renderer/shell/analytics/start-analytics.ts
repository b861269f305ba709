import {
  type AnalyticsProperties,
  setAnalyticsClient,
  setAnalyticsEnabledGetter,
  setAnalyticsEnrichmentProvider,
  setAnalyticsPropertyFilter,
  setMandatoryAnalyticsEnrichmentProvider,
} from '#core/analytics/analytics-hub.ts'
import { getEnv } from '#core/env/env.ts'
import { selectUserId } from '#core/identities/identities.ts'
import { log } from '#core/log/log.ts'
import { redactSecrets } from '#core/log/log-text.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { analyticsConsentSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { type AnalyticsService, connectAnalyticsService } from './analytics-service.ts'
import { getMandatoryProperties, getSuperProperties } from './super-properties.ts'

type Connect = (hasConsent: () => boolean) => Promise<AnalyticsService | undefined>

let current: { store: AppStore; connect: Connect } | undefined
let connection: ReturnType<Connect> | undefined

/** Opens the way for events. The service itself is reached only once the user agrees. */
export async function startAnalytics(
  store: AppStore,
  connect: Connect = connectAnalyticsService,
): Promise<void> {
  const isTest = getEnv('MOCK') || getEnv('PLAYWRIGHT_RUN')
  if (isTest && !getEnv('SEGMENT_TEST')) return

  current = { store, connect }
  connection = undefined
  setAnalyticsEnabledGetter(hasConsent)
  setAnalyticsEnrichmentProvider(() => getSuperProperties(store.getState()))
  setMandatoryAnalyticsEnrichmentProvider(getMandatoryProperties)
  setAnalyticsPropertyFilter(withoutSecrets)
  setAnalyticsClient(segmentClientAdapter)
  await reachService()
}

/** Tells the service again who is there, after the user's choices have changed. */
export async function refreshAnalyticsIdentity(): Promise<void> {
  const isKnown = connection !== undefined
  const service = await reachService()
  if (service && isKnown) await identify(service)
}

export const segmentClientAdapter = {
  async track(name: string, properties: AnalyticsProperties) {
    const service = await reachService()
    if (!service) return 'skipped_no_client'
    await service.track(name, properties)
  },
  log: (kind: 'page' | 'track', name: string, properties: AnalyticsProperties) =>
    log(`analytics-${kind}`, name, properties),
}

/** Consent may end after the service was reached: that binds mandatory events too. */
async function reachService(): Promise<AnalyticsService | undefined> {
  if (!current || !hasConsent()) return undefined
  connection ??= connectAndIdentify(current.connect)
  try {
    return await connection
  } catch (error) {
    connection = undefined
    throw error
  }
}

async function connectAndIdentify(connect: Connect): ReturnType<Connect> {
  const service = await connect(hasConsent)
  if (service) await identify(service)
  return service
}

async function identify(service: AnalyticsService): Promise<void> {
  if (!current) return
  const state = current.store.getState()
  const userId = selectUserId(state).exportUserIdForAnalytics()
  const properties = { ...getSuperProperties(state), userId, braze_external_id: userId }
  log('analytics-start', userId, properties)
  await service.identify(userId, properties)
}

function hasConsent(): boolean {
  return Boolean(current && analyticsConsentSelector(current.store.getState()))
}

function withoutSecrets(properties: AnalyticsProperties): AnalyticsProperties {
  return withoutAliases(redactSecrets(properties)) as AnalyticsProperties
}

/**
 * Pages of accounts are named by a hash of the address, as only such ids are: who hashes all addresses of
 * a chain would know whose it is.
 */
const aliases = /[0-9a-f]{8}-[0-9a-f]{4}-5[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}/g

function withoutAliases(value: unknown): unknown {
  if (typeof value === 'string') return value.replace(aliases, '[id]')
  if (Array.isArray(value)) return value.map(withoutAliases)
  if (typeof value !== 'object' || value === null || 'toJSON' in value) return value
  if (ArrayBuffer.isView(value)) return value
  return Object.fromEntries(
    Object.entries(value).map(([name, inner]) => [name, withoutAliases(inner)]),
  )
}
