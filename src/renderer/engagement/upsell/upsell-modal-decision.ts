import type { FeatureFlagValue, FeatureParams } from '#core/feature-flags/feature-flag.ts'
import type { SmallModelId } from './upgrade-program.ts'
import {
  type Eligibility,
  getUpsellDeviceEligibility,
  hasElapsedDays,
  type Person,
} from './upsell-eligibility.ts'

/** How often the modal has come, and when last, in milliseconds. */
export type UpsellFrequency = { retriesModal: number; lastSeenAt: number | null }

export type UpsellVariant = 'opted_in' | 'opted_out'

export type UpsellModalDecision =
  | { shouldShow: true; deviceModelId: SmallModelId }
  | {
      shouldShow: false
      reason:
        | 'feature_disabled'
        | 'modal_disabled'
        | 'throttled'
        | Extract<Eligibility, { isEligible: false }>['reason']
    }

/** After a few times the modal comes more seldom. */
export function decideUpsellModal(
  person: Person & { variant: UpsellVariant; frequency: UpsellFrequency },
  { enabled, params = {} }: FeatureFlagValue<FeatureParams<'largeScreenUpsell'>>,
  now = new Date(),
): UpsellModalDecision {
  const { variant, frequency } = person
  if (!enabled || !params[variant]?.enabled) {
    return { shouldShow: false, reason: 'feature_disabled' }
  }
  if (!params.modal?.enabled) return { shouldShow: false, reason: 'modal_disabled' }
  const eligibility = getUpsellDeviceEligibility(person, params, now)
  if (!eligibility.isEligible) return { shouldShow: false, reason: eligibility.reason }

  const { killThreshold = Infinity, cadenceDays = 0 } = params.modal
  const { retriesModal, lastSeenAt } = frequency
  const isThrottled =
    retriesModal >= killThreshold &&
    lastSeenAt !== null &&
    !hasElapsedDays({ elapsedSinceDate: new Date(lastSeenAt), minimumDays: cadenceDays, now })
  if (isThrottled) return { shouldShow: false, reason: 'throttled' }
  return { shouldShow: true, deviceModelId: eligibility.deviceModelId }
}
