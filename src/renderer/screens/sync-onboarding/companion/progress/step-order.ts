/** The steps beside the device, in their order. */
const stepKeys = [
  ...(['Check', 'Name', 'Pin', 'Seed', 'Sync'] as const),
  ...(['Apps', 'Ready', 'Success'] as const),
]
export type SyncOnboardingStepKey = (typeof stepKeys)[number]

export const isStepAfter = (step: SyncOnboardingStepKey, other: SyncOnboardingStepKey): boolean =>
  stepKeys.indexOf(step) > stepKeys.indexOf(other)
