import { useEffect } from 'react'
import { page, track } from '#core/analytics/track.ts'
import { useFeature, useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import { desktopCardsSelector } from '#renderer/shell/content-cards/dynamic-content.slice.ts'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { type UpsellPlacementId, upsellPlacements } from './placements.ts'
import { type SmallModelId, withUpgradeProgramUtm } from './upgrade-program.ts'
import { getUpsellDeviceEligibility } from './upsell-eligibility.ts'
import { describeOffer, trackUpgradeLink } from './upsell-modal-tracking.ts'
import { getDefaultOfferLink, readPerson, upsellVariantSelector } from './upsell-state.ts'

/** Its own campaign makes the offer to these people. */
const OTHER_CAMPAIGN = 'TPA_UPSELL_HIGH_TIER'

const isInOtherCampaign = (state: RendererState) =>
  upsellVariantSelector(state) === 'opted_in' &&
  desktopCardsSelector(state).some(({ extras }) => extras?.campaign === OTHER_CAMPAIGN)

/** Whether a placement shows the offer, and what the offer is. */
export function useLargeScreenUpsellState(placement: UpsellPlacementId) {
  const { enabled, params = {} } = useFeature('largeScreenUpsell')
  const tracking = useAppSelector(upsellVariantSelector)
  const isSuppressed = useAppSelector(isInOtherCampaign)
  const deviceModelId = useAppSelector((state): SmallModelId | undefined => {
    const eligibility = getUpsellDeviceEligibility(readPerson(state), params)
    return eligibility.isEligible ? eligibility.deviceModelId : undefined
  })
  const isProfile = placement === 'profile'
  const offer = params[tracking]
  const isOn =
    enabled &&
    (isProfile || offer?.enabled === true) &&
    params.banners?.[upsellPlacements[placement].banner] === true
  const ctaLink =
    offer?.link?.trim() ||
    (isProfile ? params.opted_in?.link?.trim() || getDefaultOfferLink() : undefined)
  return {
    isShown: isOn && Boolean(ctaLink) && deviceModelId !== undefined && !isSuppressed,
    tracking,
    ctaLink,
    discountPercent: Math.round((params.discount ?? 0) * 100),
    deviceModelId,
  }
}

export type UpsellPlacementVariant =
  { type: 'none' } | { type: 'banner' } | { type: 'notification'; icon: 'SparksFill' | 'Pello' }

export function useLargeScreenUpsellPlacement(location: UpsellPlacementId) {
  const { shouldDisplayBrazePlacement } = useWallet40Flags('desktop')
  const state = useLargeScreenUpsellState(location)
  const { isShown, tracking, ctaLink, deviceModelId } = state
  const isOptedIn = tracking === 'opted_in'
  const { page: pageName, utmContent } = upsellPlacements[location]

  useEffect(() => {
    if (!isShown || !deviceModelId) return
    const props = { ...describeOffer(deviceModelId, isOptedIn), name: pageName }
    void page({ category: pageName, props }, { updateRoutes: true })
  }, [isShown, deviceModelId, isOptedIn, pageName])

  function handleCTAClick() {
    if (!ctaLink || !deviceModelId) return
    const props = describeOffer(deviceModelId, isOptedIn)
    void track('button_clicked', { button: 'upgrade', page: pageName, ...props })
    trackUpgradeLink(pageName, props)
    openURL(withUpgradeProgramUtm(ctaLink, 'desktop', utmContent))
  }

  // Without a discount, everyone reads the same.
  const isProfile = location === 'profile'
  const hasDiscount = isOptedIn && state.discountPercent > 0
  const texts = `largeScreenUpsell.${hasDiscount ? (isProfile ? 'profile' : 'opted_in') : 'opted_out'}`
  return {
    location,
    variant: chooseVariant(location, isShown, isOptedIn),
    discount: state.discountPercent,
    tracking,
    copyKeys: {
      title: `${texts}.title`,
      description: `${texts}.description`,
      cta: `${isProfile ? 'largeScreenUpsell.profile' : texts}.cta`,
    },
    handleCTAClick,
    shouldUseNorvaMediaBanner: shouldDisplayBrazePlacement,
  }
}

function chooseVariant(
  location: UpsellPlacementId,
  isShown: boolean,
  isOptedIn: boolean,
): UpsellPlacementVariant {
  if (!isShown) return { type: 'none' }
  if (isOptedIn && location !== 'notification_center') return { type: 'banner' }
  return { type: 'notification', icon: isOptedIn ? 'SparksFill' : 'Pello' }
}
