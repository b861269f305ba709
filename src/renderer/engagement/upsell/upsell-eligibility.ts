import { differenceInCalendarDays } from 'date-fns'
import type { FeatureParams } from '#core/feature-flags/feature-flag.ts'
import { isSmallModel, type SmallModelId } from './upgrade-program.ts'

type Params = FeatureParams<'largeScreenUpsell'>

const touchscreenModels = ['tavro', 'mirel', 'kyra']
const smallModels: SmallModelId[] = ['pelloA', 'pelloB', 'pelloC']

export type SeenDevices = { seenPelloModelIds: SmallModelId[]; hasSeenTouchscreenDevice: boolean }

export const toSeenDeviceSummary = (modelIds: readonly string[]): SeenDevices => ({
  seenPelloModelIds: modelIds.filter(isSmallModel),
  hasSeenTouchscreenDevice: modelIds.some(id => touchscreenModels.includes(id)),
})

export const hasOnlyPelloAModels = (modelIds: readonly string[]): boolean =>
  modelIds.length > 0 && modelIds.every(id => id === 'pelloA')

/** For people who had their device before the wallet noted when. */
const UPSELL_FALLBACK_ONBOARDING_DATE = new Date('2026-01-01T00:00:00.000Z')

export type Eligibility =
  | { isEligible: true; deviceModelId: SmallModelId }
  | { isEligible: false; reason: 'touchscreen_seen' | 'no_pello' | 'model_disabled' }
  | { isEligible: false; reason: 'cooldown'; deviceModelId: SmallModelId }

export type Person = SeenDevices & { onboardingDate: Date | null }

/** Whether the offer is for this person, and with which of their devices in mind. */
export function getUpsellDeviceEligibility(
  { seenPelloModelIds, hasSeenTouchscreenDevice, onboardingDate }: Person,
  { audience, cooldownDays }: Pick<Params, 'audience' | 'cooldownDays'>,
  now = new Date(),
): Eligibility {
  if (hasSeenTouchscreenDevice) return { isEligible: false, reason: 'touchscreen_seen' }
  if (seenPelloModelIds.length === 0) return { isEligible: false, reason: 'no_pello' }

  const cooldownOf = (id: SmallModelId) => cooldownDays?.[id] ?? cooldownDays?.default ?? Infinity
  const deviceModelId = smallModels
    .filter(id => seenPelloModelIds.includes(id) && audience?.models?.[id])
    .reduce<SmallModelId | undefined>(
      (chosen, id) => (chosen && cooldownOf(id) <= cooldownOf(chosen) ? chosen : id),
      undefined,
    )
  if (!deviceModelId) return { isEligible: false, reason: 'model_disabled' }

  const isDated = onboardingDate && !Number.isNaN(onboardingDate.getTime())
  const elapsedSinceDate = isDated ? onboardingDate : UPSELL_FALLBACK_ONBOARDING_DATE
  return hasElapsedDays({ elapsedSinceDate, minimumDays: cooldownOf(deviceModelId), now })
    ? { isEligible: true, deviceModelId }
    : { isEligible: false, reason: 'cooldown', deviceModelId }
}

type Elapsed = { elapsedSinceDate: Date | null; minimumDays: number; now: Date }

/** Counts the days of the calendar on the wall, not hours. */
export const hasElapsedDays = ({ elapsedSinceDate, minimumDays, now }: Elapsed): boolean =>
  !elapsedSinceDate || differenceInCalendarDays(now, elapsedSinceDate) >= minimumDays
