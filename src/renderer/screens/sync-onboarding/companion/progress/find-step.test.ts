import { expect, test } from 'vitest'
import type { OnboardingState } from '#device/tasks/onboarding-state.ts'
import { type CompanionMemory, findStep } from './find-step.ts'
import type { SyncOnboardingStepKey } from './step-order.ts'

const state: OnboardingState = {
  isOnboarded: true,
  isInRecoveryMode: false,
  managerAllowed: false,
  currentOnboardingStep: 'Ready',
  recoveryKeyStatus: 'None',
  seedWordIndex: 0,
}
const welcome = { isOnboarded: false, currentOnboardingStep: 'WelcomeScreen2' } as const
const cardOffer = { recoveryKeyStatus: 'Unknown' } as const

type Situation = { isCheckOver?: boolean; hasSyncStep?: boolean }

test.each<[string, SyncOnboardingStepKey, Partial<OnboardingState>, CompanionMemory, Situation]>([
  [
    'checks a device from its box, whatever was checked before',
    'Check',
    welcome,
    { check: 'early' },
    {},
  ],
  [
    'goes on where an older firmware cannot wait for the check',
    'Name',
    welcome,
    {},
    { isCheckOver: true },
  ],
  ['checks whoever was quicker than the wallet afterwards', 'Check', {}, {}, {}],
  ['lets the device finish with the recovery card first', 'Seed', cardOffer, {}, {}],
  [
    'does not stay with a card that the user is done with',
    'Check',
    cardOffer,
    { isCardDone: true },
    {},
  ],
  ['offers the sync', 'Sync', {}, { check: 'late' }, { hasSyncStep: true }],
  ['has no step for a sync that nothing offers', 'Apps', {}, { check: 'late' }, {}],
  [
    'ends',
    'Ready',
    {},
    { check: 'early', isSyncDone: true, areAppsDone: true },
    { hasSyncStep: true },
  ],
])('%s', (_what, step, change, memory, situation) => {
  const usual = { isCheckOver: false, hasSyncStep: false }
  expect(findStep({ ...usual, ...situation, state: { ...state, ...change }, memory })).toBe(step)
})
