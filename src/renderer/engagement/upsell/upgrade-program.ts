import type { FeatureFlag, FeatureParams } from '#core/feature-flags/feature-flag.ts'

// The offer of a touchscreen device to owners of a small one.

type UpsellFlag = FeatureFlag<FeatureParams<'largeScreenUpsell'>>

const sources = { desktop: 'taliso_wallet_desktop', mobile: 'taliso_wallet_mobile' }

export const UPGRADE_PROGRAM_UTM = {
  medium: 'in_app_placements',
  campaign: 'pello_upgrade_program',
  source: sources.desktop,
}

const modelCodes = { pelloA: 'tpa', pelloB: 'tpb', pelloC: 'tpc' }
export type SmallModelId = keyof typeof modelCodes

export function isSmallModel(modelId: string): modelId is SmallModelId {
  return Object.hasOwn(modelCodes, modelId)
}

/** What events call a small model. */
export const toUpgradeModelCode = (modelId: SmallModelId) => modelCodes[modelId]

/** A placement that the flag does not name is on. */
export function isBannerEnabled({ enabled, params }: UpsellFlag, placement: string): boolean {
  return enabled && params?.banners?.[placement] !== false
}

/** Tells the shop from where in the wallet its visitor comes. */
export function withUpgradeProgramUtm(
  url: string,
  platform: keyof typeof sources,
  content: string,
): string {
  const text = url.trim()
  if (!URL.canParse(text)) return text
  const address = new URL(text)
  address.searchParams.set('utm_source', sources[platform])
  address.searchParams.set('utm_medium', UPGRADE_PROGRAM_UTM.medium)
  address.searchParams.set('utm_campaign', UPGRADE_PROGRAM_UTM.campaign)
  address.searchParams.set('utm_content', content)
  return address.href
}
