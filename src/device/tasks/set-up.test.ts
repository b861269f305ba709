import { lastValueFrom } from 'rxjs'
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { SetUpChoice } from '#device/transports/emulator-protocol.ts'
import { type SandboxWithKit, startSandboxWithKit } from '../connect-app/sandbox-with-kit.ts'
import { checkGenuine } from './genuine-check.ts'
import { getOnboardingStatePolling, type OnboardingPollingResult } from './onboarding-state.ts'
import { renameDevice } from './rename-device.ts'
import { toggleOnboardingEarlyCheckAction } from './toggle-early-check.ts'

let bench: SandboxWithKit
beforeEach(async () => {
  bench = await startSandboxWithKit()
  bench.device.configure({ model: 'tavro', answers: { answer: 'approve', after: 0 } })
  bench.device.reset()
})
afterEach(() => bench.stop())

const target = { deviceId: '' }
const toggle = (toggleType: 'enter' | 'exit') =>
  lastValueFrom(toggleOnboardingEarlyCheckAction({ ...target, toggleType }))

const lastWord = { allWords: true }

test.each<[string, [string, SetUpChoice?][]]>([
  [
    'a new phrase',
    [
      ['NewDevice', { road: 'new' }],
      ['NewDeviceConfirming', lastWord],
      ['SafetyWarning', lastWord],
    ],
  ],
  [
    'a phrase of 12 words',
    [
      ['SetupChoiceRestore', { road: 'phrase' }],
      ['RestoreSeed', { road: 'phrase', words: 12 }],
    ],
  ],
  [
    'a recovery card',
    [
      ['SetupChoiceRestore', { road: 'card' }],
      ['RestoreDrusk', { road: 'card' }],
    ],
  ],
])('the wallet follows a new device to %s', async (_road, steps) => {
  const results: OnboardingPollingResult[] = []
  const polling = getOnboardingStatePolling({ ...target, pollingPeriodMs: 200 })
  const following = polling.subscribe(result => results.push(result))
  const state = () => results.at(-1)?.onboardingState
  const step = () => state()?.currentOnboardingStep
  await expect.poll(state).toMatchObject({ isOnboarded: false })
  expect(step()).toBe('WelcomeScreen1')

  expect(await toggle('enter')).toMatchObject({ toggleStatus: 'success', error: null })
  await expect.poll(step).toBe('OnboardingEarlyCheck')
  expect(await lastValueFrom(checkGenuine(target))).toEqual({ type: 'genuine' })
  expect(await toggle('exit')).toMatchObject({ toggleStatus: 'success' })
  await expect.poll(step).toBe('ChooseName')
  expect(await toggle('enter')).toMatchObject({
    toggleStatus: 'failure',
    error: { type: 'ToggleOnboardingEarlyCheckError', name: 'DeviceNotOnWelcomeStep' },
  })

  bench.device.continue()
  bench.device.continue()
  for (const [expected, choice] of [['SetupChoice'], ...steps] as typeof steps) {
    if (choice) bench.device.continue(choice)
    await expect.poll(step).toBe(expected)
  }
  if (step() === 'RestoreSeed') {
    bench.device.continue()
    await expect.poll(state).toMatchObject({ seedWordIndex: 1, seedPhraseWordCount: 12 })
  }
  bench.device.continue(lastWord)
  await expect.poll(state).toMatchObject({ isOnboarded: true, currentOnboardingStep: 'Ready' })
  following.unsubscribe()
})

test('a new phrase may be copied to a recovery card', async () => {
  while (bench.device.screen().shown.title !== 'Copy your phrase to a recovery card?')
    bench.device.continue({ road: 'new', allWords: true })
  const polling = getOnboardingStatePolling({ ...target, pollingPeriodMs: 200 })
  const statuses = new Set<string>()
  const following = polling.subscribe(({ onboardingState }) => {
    const status = onboardingState?.recoveryKeyStatus
    if (status) statuses.add(status)
  })
  await expect.poll(() => [...statuses]).toEqual(['Unknown'])
  bench.device.continue({ road: 'card' })
  await expect.poll(() => [...statuses]).toEqual(['Unknown', 'Ready'])
  following.unsubscribe()
})

test('a device takes another name when its user agrees', async () => {
  expect(await lastValueFrom(renameDevice({ ...target, name: 'Été' }))).toEqual({
    type: 'renamed',
    name: 'Été',
  })
  bench.device.configure({ answers: { answer: 'refuse', after: 0 } })
  await expect(lastValueFrom(renameDevice({ ...target, name: 'No' }))).rejects.toMatchObject({
    name: 'UserRefusedDeviceNameChange',
  })
})
