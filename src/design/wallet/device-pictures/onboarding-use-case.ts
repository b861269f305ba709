/** What the user starts the application for. The values are parts of the onboarding's addresses. */
export const OnboardingUseCase = {
  setupDevice: 'setup-device',
  connectDevice: 'connect-device',
  recoveryPhrase: 'recovery-phrase',
  restova: 'restova',
} as const

export type OnboardingUseCase = (typeof OnboardingUseCase)[keyof typeof OnboardingUseCase]
