import { selectFeatureFlag } from '#core/feature-flags/feature-flags.ts'
import { onboardingDateSelector } from '#core/post-onboarding/post-onboarding.ts'
import type { AppThunk, RendererState } from '#renderer/shell/store/renderer-state.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import {
  personalizedRecommendationsSelector,
  upsellFrequencySelector,
  usedDeviceModelIdsSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { getMakerSites } from '#renderer/shell/websites/maker-sites.ts'
import { type Person, toSeenDeviceSummary } from './upsell-eligibility.ts'
import {
  decideUpsellModal,
  type UpsellModalDecision,
  type UpsellVariant,
} from './upsell-modal-decision.ts'

/** Who shares what they use gets an offer of their own. */
export const upsellVariantSelector = (state: RendererState): UpsellVariant =>
  personalizedRecommendationsSelector(state) ? 'opted_in' : 'opted_out'

export const readPerson = (state: RendererState): Person => ({
  ...toSeenDeviceSummary(usedDeviceModelIdsSelector(state)),
  onboardingDate: onboardingDateSelector(state),
})

export function getUpsellModalDecision(state: RendererState): UpsellModalDecision {
  const variant = upsellVariantSelector(state)
  const frequency = upsellFrequencySelector(state)
  const flag = selectFeatureFlag(state, 'largeScreenUpsell')
  return decideUpsellModal({ ...readPerson(state), variant, frequency }, flag)
}

/** Counts when the modal comes up, whatever the user does with it. */
export const countUpsellModal = (): AppThunk => (dispatch, getState) => {
  const { retriesModal } = upsellFrequencySelector(getState())
  const upsellFrequency = { retriesModal: retriesModal + 1, lastSeenAt: Date.now() }
  dispatch(updateSettings({ upsellFrequency }))
}

/** The shop's own page of the offer, where the flag names none. */
export function getDefaultOfferLink(): string | undefined {
  const { shop } = getMakerSites()
  return shop && new URL('/pages/taliso-pello-upgrade-program', shop).href
}
