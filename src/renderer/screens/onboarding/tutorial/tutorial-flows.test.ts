import { expect, test } from 'vitest'
import type { OnboardingUseCase } from '#design/wallet/device-pictures/onboarding-use-case.ts'
import type { OnboardingStep } from '#device/commands/secure-element-flags.ts'
import { followDevice, type TutorialScreenId, tutorialFlows } from './tutorial-flows.ts'

test.each<[OnboardingUseCase, from: TutorialScreenId, OnboardingStep, to: TutorialScreenId]>([
  ['setup-device', 'howToGetStarted', 'WelcomeScreen3', 'howToGetStarted'],
  ['setup-device', 'pinCodeHowTo', 'Pin', 'pinCodeHowTo'],
  ['setup-device', 'pinCodeHowTo', 'SetupChoice', 'newRecoveryPhrase'],
  // What has to be understood is never skipped.
  ['setup-device', 'howToGetStarted', 'SafetyWarning', 'pinCode'],
  ['setup-device', 'pinCode', 'NewDevice', 'newRecoveryPhrase'],
  ['setup-device', 'newRecoveryPhrase', 'NewDeviceConfirming', 'newRecoveryPhraseHowTo'],
  ['setup-device', 'newRecoveryPhraseHowTo', 'Ready', 'hideRecoveryPhrase'],
  // The user reads on while the device waits, or back after it has gone on.
  ['setup-device', 'quiz', 'SafetyWarning', 'quiz'],
  // It was unplugged, and has forgotten all.
  ['setup-device', 'newRecoveryPhraseHowTo', 'WelcomeScreen1', 'pinCodeHowTo'],
  ['setup-device', 'hideRecoveryPhrase', 'NewDevice', 'newRecoveryPhraseHowTo'],
  ['recovery-phrase', 'importYourRecoveryPhrase', 'Ready', 'genuineCheck'],
  ['restova', 'restovaHowTo', 'Ready', 'genuineCheck'],
  ['connect-device', 'genuineCheck', 'Unknown', 'genuineCheck'],
])('%s: at %s the device shows %s, so the wallet is at %s', (useCase, from, step, to) => {
  const screens = tutorialFlows[useCase].flatMap(([, ids]) => ids)
  expect(screens[followDevice(screens, screens.indexOf(from), step)]).toBe(to)
})
