import {
  isDeviceNameChangeSupported,
  isSyncOnboardingSupported,
} from '#core/device-models/device-model.ts'
import { type OnboardingStep, onboardingSteps } from '#device/commands/secure-element-flags.ts'
import type { SetUpChoice } from '#device/transports/emulator-protocol.ts'
import type { DeviceState } from '../device-state.ts'
import type { ShownOnScreen } from '../screen.ts'

type Step = Exclude<OnboardingStep, 'Unknown'>
type Road = NonNullable<SetUpChoice['road']>

type SetUpScreen = {
  title: string
  line?: string
  /** Nothing where only the wallet leads on. */
  next?: Step | Partial<Record<Road, Step>>
  choices?: [label: string, choice: SetUpChoice][]
  /** Comes once for each word of the recovery phrase. */
  isWordByWord?: boolean
}

const screens: Record<Step, SetUpScreen> = {
  WelcomeScreen1: { title: 'Welcome', next: 'WelcomeScreen2' },
  WelcomeScreen2: {
    title: 'Your keys stay here',
    line: 'This device keeps them offline.',
    next: 'WelcomeScreen3',
  },
  WelcomeScreen3: {
    title: 'You approve everything',
    line: 'Nothing is signed without you.',
    next: 'WelcomeScreen4',
  },
  WelcomeScreen4: {
    title: 'Set up with the wallet',
    line: 'Open it on your computer.',
    next: 'WelcomeScreenReminder',
  },
  WelcomeScreenReminder: {
    title: 'Is the wallet open?',
    line: 'It guides you through the next steps.',
    next: 'ChooseName',
  },
  OnboardingEarlyCheck: {
    title: 'Checking this device',
    line: 'Go on in the wallet on your computer.',
  },
  ChooseName: { title: 'Choose a name', line: 'You can change it later.', next: 'Pin' },
  Pin: { title: 'Choose a PIN', line: 'Four to eight digits.', next: 'SetupChoice' },
  SetupChoice: {
    title: 'How do you want to start?',
    next: {
      new: 'NewDevice',
      phrase: 'SetupChoiceRestore',
      card: 'SetupChoiceRestore',
      subscription: 'SetupChoiceRestore',
    },
    choices: [
      ['Restore what I have', { road: 'phrase' }],
      ['New recovery phrase', { road: 'new' }],
    ],
  },
  SetupChoiceRestore: {
    title: 'Restore from',
    next: { phrase: 'RestoreSeed', card: 'RestoreDrusk', subscription: 'RestovaRestore' },
    choices: [
      ['24 words', { road: 'phrase', words: 24 }],
      ['18 words', { road: 'phrase', words: 18 }],
      ['12 words', { road: 'phrase', words: 12 }],
      ['Recovery card', { road: 'card' }],
      ['Subscription', { road: 'subscription' }],
    ],
  },
  NewDevice: { title: 'Write this word down', isWordByWord: true, next: 'NewDeviceConfirming' },
  NewDeviceConfirming: { title: 'Confirm this word', isWordByWord: true, next: 'SafetyWarning' },
  SafetyWarning: {
    title: 'Keep your phrase safe',
    line: 'Whoever has it has your money.',
    next: 'Ready',
  },
  RestoreSeed: { title: 'Enter this word', isWordByWord: true, next: 'Ready' },
  RestoreDrusk: {
    title: 'Hold your recovery card here',
    line: 'Its PIN unlocks it.',
    next: 'Ready',
  },
  RestovaRestore: { title: 'Confirm who you are', next: 'Ready' },
  Ready: { title: 'Your device is ready' },
}

const screenOf = ({ onboardingStep }: DeviceState) =>
  screens[onboardingSteps[onboardingStep] ?? 'Ready']

/** Goes on by one step, or by one word of the recovery phrase. */
export function pressContinue(state: DeviceState, choice: SetUpChoice = {}): void {
  if (state.onboarded) {
    finishRecoveryCard(state, choice)
    return
  }
  const { title, next, isWordByWord } = screenOf(state)
  if (isWordByWord && !choice.allWords && state.word < state.words - 1) {
    state.word += 1
    return
  }
  const step = typeof next === 'object' ? next[choice.road ?? 'new'] : next
  if (!step) throw new Error(`"${title}" needs another answer`)
  if (typeof next === 'object') state.words = choice.words ?? 24
  enterStep(state, step)
}

function enterStep(state: DeviceState, step: Step): void {
  if (step === 'ChooseName' && !isDeviceNameChangeSupported(state.model)) step = 'Pin'
  const isNewPhrase = onboardingSteps[state.onboardingStep] === 'SafetyWarning'
  state.onboardingStep = onboardingSteps.indexOf(step)
  state.word = 0
  state.onboarded = step === 'Ready'
  if (isNewPhrase && isSyncOnboardingSupported(state.model)) state.recoveryCard = 'choosing'
}

function finishRecoveryCard(state: DeviceState, { road }: SetUpChoice): void {
  if (state.recoveryCard !== 'choosing') throw new Error('The device is set up')
  state.recoveryCard = road === 'card' ? 'ready' : 'rejected'
}

/** The wallet may check a device before anything is on it. False once the set-up has begun. */
export function toggleEarlyCheck(state: DeviceState, isOver: boolean): boolean {
  const step = onboardingSteps[state.onboardingStep]
  const isPossible = isOver ? step === 'OnboardingEarlyCheck' : step?.startsWith('Welcome')
  if (state.onboarded || !isPossible) return false
  enterStep(state, isOver ? 'ChooseName' : 'OnboardingEarlyCheck')
  return true
}

/** Nothing once the device is set up. */
export function showSetUp(state: DeviceState): ShownOnScreen | undefined {
  if (state.recoveryCard === 'choosing') {
    return {
      title: 'Copy your phrase to a recovery card?',
      lines: ['Hold the card to the device.'],
      buttons: [
        { label: 'Not now', action: 'continue' },
        { label: 'Copy it', action: 'continue', choice: { road: 'card' } },
      ],
    }
  }
  if (state.onboarded) return undefined
  const { title, line, next, choices = [['Continue', {}]], isWordByWord } = screenOf(state)
  const labels = isWordByWord ? wordChoices : choices
  return {
    title,
    lines: isWordByWord ? [`Word ${state.word + 1} of ${state.words}`] : line ? [line] : [],
    buttons: next ? labels.map(([label, choice]) => ({ label, action: 'continue', choice })) : [],
  }
}

const wordChoices: NonNullable<SetUpScreen['choices']> = [
  ['All words', { allWords: true }],
  ['Next', {}],
]
