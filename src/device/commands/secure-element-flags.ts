/**
 * The screens of a device's set-up, by the code that the device reports. The order is not verified
 * against real devices.
 */
export const onboardingSteps = [
  'WelcomeScreen1',
  'WelcomeScreen2',
  'WelcomeScreen3',
  'WelcomeScreen4',
  'WelcomeScreenReminder',
  'OnboardingEarlyCheck',
  'ChooseName',
  'Pin',
  'SetupChoice',
  'NewDevice',
  'NewDeviceConfirming',
  'RestoreSeed',
  'SafetyWarning',
  'Ready',
  'SetupChoiceRestore',
  'RestovaRestore',
  'RestoreDrusk',
] as const

export type OnboardingStep = (typeof onboardingSteps)[number] | 'Unknown'
export const OnboardingStep = Object.fromEntries(
  [...onboardingSteps, 'Unknown'].map(step => [step, step]),
) as { readonly [Step in OnboardingStep]: Step }

const firstByte = {
  isPinValidated: 0x80,
  hasMcuSerialNumber: 0x40,
  hasValidCertificate: 0x20,
  isCustomAuthorityConnectionAllowed: 0x10,
  isSecureConnectionAllowed: 0x08,
  isOnboarded: 0x04,
  isMcuCodeSigned: 0x02,
  isInRecoveryMode: 0x01,
}

export type SecureElementFlags = Record<keyof typeof firstByte, boolean> & {
  endorsementSlots: number
  /** Of the recovery phrase that the user is writing down or typing in. */
  numberOfWords?: 24 | 18 | 12
  currentWordIndex: number
  onboardingState: OnboardingStep
}

const wordCounts = [24, 18, 12, undefined] as const

/** Four bytes; those that an old firmware leaves out count as zero. */
export function readSecureElementFlags([
  security = 0,
  endorsementSlots = 0,
  words = 0,
  step = 0,
]: Uint8Array): SecureElementFlags {
  const switches = Object.entries(firstByte).map(([name, bit]) => [name, (security & bit) !== 0])
  return {
    ...(Object.fromEntries(switches) as Record<keyof typeof firstByte, boolean>),
    endorsementSlots,
    numberOfWords: wordCounts[(words >> 5) & 0b11],
    currentWordIndex: words & 0x1f,
    onboardingState: onboardingSteps[step] ?? 'Unknown',
  }
}
