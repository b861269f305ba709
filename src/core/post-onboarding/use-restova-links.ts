import type { DeviceModelId } from '#core/device-models/device-model.ts'
import type { FeatureFlag, FeatureParams } from '#core/feature-flags/feature-flag.ts'

type RestovaFlag = FeatureFlag<FeatureParams<'restovaServicesDesktop'>> | undefined
type RestovaLink = 'upsell' | 'restore' | 'alreadySeeded' | 'home'

const DEFAULT_APP_ID = 'restova-prod'

const templates: Record<RestovaLink, (params: NonNullable<RestovaFlag>['params']) => unknown> = {
  upsell: params => params?.onboardingCompleted?.upsellURI,
  restore: params => params?.onboardingCompleted?.restoreURI,
  alreadySeeded: params => params?.onboardingCompleted?.alreadySeededURI,
  home: params => params?.account?.homeURI,
}

/** The path inside the app of one of the backup service's links. */
export function useRestovaUpsellUri(
  flag: RestovaFlag,
  link: RestovaLink = 'upsell',
): string | undefined {
  const template = templates[link](flag?.params)
  const appId = flag?.params?.restovaId
  if (!flag?.enabled || typeof template !== 'string' || !template || !appId) return undefined
  // Campaigns in the query may be named like an app id.
  const [address = '', ...query] = template.split('?')
  return toAppPath([address.replace(/restova-[\w-]+/g, appId), ...query].join('?'))
}

type Campaign = { redirectTo?: string; source?: string; campaign?: string }

export function useRestovaDeeplink(
  flag: RestovaFlag,
  { redirectTo, source, campaign }: Campaign,
): string | undefined {
  if (!flag?.enabled) return undefined
  const query = new URLSearchParams()
  if (redirectTo) query.set('redirectTo', redirectTo)
  if (source) query.set('source', source)
  if (campaign) {
    query.set('ajs_restova_source', source ?? '')
    query.set('ajs_restova_campaign', campaign)
    query.set('ajs_prop_source', source ?? '')
    query.set('ajs_prop_campaign', campaign)
  }
  const appId = flag.params?.restovaId ?? DEFAULT_APP_ID
  return toAppPath(`talisokova://restova/${appId}?${query}`)
}

/** The first small model cannot hold the backup's app. */
export function isFeatureSupportedOnDevice(
  flag: FeatureFlag | undefined,
  modelId: DeviceModelId | null | undefined,
): boolean {
  return Boolean(flag?.enabled && modelId && modelId !== 'pelloA')
}

function toAppPath(link: string): string {
  return link.replace('talisokova://', '/')
}
