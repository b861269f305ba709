import type { OnboardingUseCase } from '#design/wallet/device-pictures/onboarding-use-case.ts'
import type { OnboardingStep } from '#device/commands/secure-element-flags.ts'

export type TutorialScreenId =
  | 'howToGetStarted'
  | 'pinCode'
  | 'pinCodeHowTo'
  | 'newRecoveryPhrase'
  | 'newRecoveryPhraseHowTo'
  | 'existingRecoveryPhrase'
  | 'importYourRecoveryPhrase'
  | 'restovaHowTo'
  | 'hideRecoveryPhrase'
  | 'quiz'
  | 'genuineCheck'
  | 'secureYourCrypto'
  | 'welcome'
  | 'enableSync'

/** What the progress bar names. */
export type TutorialSection = 'getStarted' | 'pinCode' | 'recoveryPhrase' | 'device' | 'crypto'

type Flow = [section: TutorialSection, screens: TutorialScreenId[]][]

const begin: Flow = [
  ['getStarted', ['howToGetStarted']],
  ['pinCode', ['pinCode', 'pinCodeHowTo']],
]
const end: Flow = [
  ['device', ['genuineCheck']],
  ['crypto', ['secureYourCrypto', 'welcome', 'enableSync']],
]

export const tutorialFlows: Record<OnboardingUseCase, Flow> = {
  'setup-device': [
    ...begin,
    [
      'recoveryPhrase',
      ['newRecoveryPhrase', 'newRecoveryPhraseHowTo', 'hideRecoveryPhrase', 'quiz'],
    ],
    ...end,
  ],
  'recovery-phrase': [
    ...begin,
    ['recoveryPhrase', ['existingRecoveryPhrase', 'importYourRecoveryPhrase']],
    ...end,
  ],
  restova: [...begin, ['recoveryPhrase', ['restovaHowTo']], ...end],
  'connect-device': end,
}

const welcomeSteps: OnboardingStep[] = [
  'WelcomeScreen1',
  'WelcomeScreen2',
  'WelcomeScreen3',
  'WelcomeScreen4',
  'WelcomeScreenReminder',
  'OnboardingEarlyCheck',
  'ChooseName',
]

/** What the device shows while the wallet is at these screens. */
const deviceSteps: Partial<Record<TutorialScreenId, OnboardingStep[]>> = {
  howToGetStarted: welcomeSteps,
  pinCode: ['Pin'],
  newRecoveryPhrase: ['SetupChoice'],
  newRecoveryPhraseHowTo: ['NewDevice', 'NewDeviceConfirming'],
  hideRecoveryPhrase: ['SafetyWarning', 'Ready'],
  existingRecoveryPhrase: ['SetupChoice'],
  importYourRecoveryPhrase: ['SetupChoiceRestore', 'RestoreSeed', 'RestoreDrusk'],
  restovaHowTo: ['SetupChoice', 'SetupChoiceRestore', 'RestovaRestore'],
  genuineCheck: ['Ready'],
}

/** The first screen that goes with what the device shows; -1 when none does. */
export function findScreenOfStep(
  screens: readonly TutorialScreenId[],
  step: OnboardingStep,
): number {
  return screens.findIndex(id => deviceSteps[id]?.includes(step))
}

/** Here the user has something to do on the device. The wallet goes on when that is done. */
export const screensWithTask: readonly TutorialScreenId[] = [
  'pinCodeHowTo',
  'newRecoveryPhraseHowTo',
  'importYourRecoveryPhrase',
  'restovaHowTo',
]

/** Here the user has to say that they have understood. */
export const screensWithPromise: readonly TutorialScreenId[] = [
  'pinCode',
  'newRecoveryPhrase',
  'existingRecoveryPhrase',
]

/**
 * Where the wallet should be while the device shows this: never behind the device, unless something
 * is to be understood first, and never past what the device still has to do. One that was unplugged
 * begins anew.
 */
export function followDevice(
  screens: readonly TutorialScreenId[],
  current: number,
  step: OnboardingStep,
): number {
  const aim = findScreenOfStep(screens, step)
  if (aim === -1) return current
  const undone = screens.findIndex(
    (id, index) => index >= aim && index < current && screensWithTask.includes(id),
  )
  if (undone !== -1) return undone
  if (aim <= current) return current
  const promise = screens.findIndex(
    (id, index) => index > current && index < aim && screensWithPromise.includes(id),
  )
  return promise === -1 ? aim : promise
}

/** The road that the user has taken on the device. */
const roadOfStep: Partial<Record<OnboardingStep, OnboardingUseCase>> = {
  NewDevice: 'setup-device',
  NewDeviceConfirming: 'setup-device',
  SetupChoiceRestore: 'recovery-phrase',
  RestoreSeed: 'recovery-phrase',
  RestoreDrusk: 'recovery-phrase',
  RestovaRestore: 'restova',
}

export function findOtherRoad(
  useCase: OnboardingUseCase,
  step: OnboardingStep,
): OnboardingUseCase | undefined {
  // Restova leads through the same choice.
  if (useCase === 'restova' && step === 'SetupChoiceRestore') return undefined
  const road = roadOfStep[step]
  return road === useCase ? undefined : road
}
