import type { OnboardingStep } from '#device/commands/secure-element-flags.ts'
import type { OnboardingState } from '#device/tasks/onboarding-state.ts'
import type { OnboardingMemory } from '#renderer/screens/onboarding/container/onboarding-memory.ts'
import type { SyncOnboardingStepKey } from './step-order.ts'

export type CompanionMemory = OnboardingMemory['companion']

type Situation = {
  /** As last read. The one before it says nothing: short steps pass between two readings. */
  state: OnboardingState
  memory: CompanionMemory
  /** The device was checked since it was plugged in, and may go on. */
  isCheckOver: boolean
  hasSyncStep: boolean
}

export function findStep(situation: Situation): SyncOnboardingStepKey {
  const { state, memory, isCheckOver, hasSyncStep } = situation
  if (!state.isOnboarded) {
    if (isBeforeSetUp(state)) return isCheckOver ? 'Name' : 'Check'
    return steps[state.currentOnboardingStep] ?? 'Seed'
  }
  if (!isRecoveryPhraseDone(state, memory)) return 'Seed'
  if (!memory.check) return 'Check'
  if (hasSyncStep && !memory.isSyncDone) return 'Sync'
  return memory.areAppsDone ? 'Ready' : 'Apps'
}

const steps: Partial<Record<OnboardingStep, SyncOnboardingStepKey>> = {
  ChooseName: 'Name',
  Pin: 'Pin',
}

/** The device still lets the wallet check it. Whatever was known may be of another device. */
export const isBeforeSetUp = ({ isOnboarded, currentOnboardingStep: step }: OnboardingState) =>
  !isOnboarded && (step.startsWith('Welcome') || step === 'OnboardingEarlyCheck')

/** With a new phrase the device offers a copy of it on a card. */
export const isCardOffered = ({ isOnboarded, recoveryKeyStatus }: OnboardingState) =>
  isOnboarded && recoveryKeyStatus === 'Unknown'

export const isRecoveryPhraseDone = (state: OnboardingState, { isCardDone }: CompanionMemory) =>
  state.isOnboarded && (isCardDone === true || !isCardOffered(state))

/** The way that the user took, as far as this state tells it. */
export function findSeedConfiguration(state: OnboardingState): string | undefined {
  if (state.isOnboarded) return state.recoveryKeyStatus === 'None' ? undefined : NEW_SEED
  return seedConfigurations[state.currentOnboardingStep]
}

export const NEW_SEED = 'new_seed'
export const RESTOVA_SEED = 'restore_restova'

const seedConfigurations: Partial<Record<OnboardingStep, string>> = {
  NewDevice: NEW_SEED,
  NewDeviceConfirming: NEW_SEED,
  SafetyWarning: NEW_SEED,
  RestoreSeed: 'restore_seed',
  RestoreDrusk: 'restore_drusk',
  RestovaRestore: RESTOVA_SEED,
}
