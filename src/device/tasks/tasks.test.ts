import { BehaviorSubject, firstValueFrom, lastValueFrom, toArray } from 'rxjs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getDeviceModel } from '#core/device-models/device-model.ts'
import { setEnv } from '#core/env/env.ts'
import { type SandboxWithKit, startSandboxWithKit } from '../connect-app/sandbox-with-kit.ts'
import type { Selection } from '../connect-app/selected-device.ts'
import { withDevice } from '../device-access/with-device.ts'
import { createAppManagerState } from '../manager/app-manager-state.ts'
import { distributeAppStorage } from '../manager/app-storage.ts'
import { installAppStep, uninstallAppStep } from '../manager/install-app.ts'
import { checkGenuine } from './genuine-check.ts'
import { type ManagerTaskEvent, managerTask } from './manager-task.ts'
import { getOnboardingStatePolling, type OnboardingPollingResult } from './onboarding-state.ts'
import { mapSharedDeviceTaskError, runDeviceTask } from './run-device-task.ts'

let bench: SandboxWithKit
beforeEach(async () => {
  bench = await startSandboxWithKit()
  bench.device.configure({
    answers: { answer: 'approve', after: 0 },
    apps: ['Ethereum', 'Bitcoin'],
  })
})
afterEach(() => bench.stop())

const target = { deviceId: '' }

test('the manager task reads all that the device manager shows', async () => {
  const events = await lastValueFrom(managerTask({ ...target, request: null }).pipe(toArray()))
  expect(events.map(({ type }) => type)).toEqual([
    'listingApps',
    'device-permission-requested',
    'device-permission-granted',
    'device-id',
    'result',
  ])
  const last = events.at(-1)
  if (last?.type !== 'result') throw new Error('no result')
  const { apps, installed, deviceInfo, deviceModel, ...sizes } = last.result
  const state = createAppManagerState(apps, installed)
  expect(state.installed).toMatchObject([{ name: 'Ethereum', updated: true }, { name: 'Bitcoin' }])

  const storage = distributeAppStorage({ deviceInfo, deviceModel, ...state, ...sizes })
  expect(storage.osBytes + storage.totalAppsBytes + storage.freeSpaceBytes).toBe(
    getDeviceModel('pelloB').memorySize,
  )
})

test('a full device takes another app only when one has gone', async () => {
  bench.device.configure({ model: 'pelloA', apps: ['Ethereum', 'Bitcoin', 'Litecoin', 'Zcash'] })
  const last = await lastValueFrom(managerTask({ ...target, request: null }))
  if (last.type !== 'result') throw new Error('no result')
  const { apps, installed, deviceInfo: device, ...rest } = last.result
  const state = createAppManagerState(apps, installed)
  const { freeSpaceBytes } = distributeAppStorage({ deviceInfo: device, ...state, ...rest })
  expect(freeSpaceBytes).toBeLessThan(state.appByName['Ethereum Classic']?.bytes ?? 0)

  const run = (step: typeof installAppStep, app: string) =>
    lastValueFrom(withDevice('')(transport => step({ transport, device }, app)))
  await expect(run(installAppStep, 'Ethereum Classic')).rejects.toMatchObject({
    name: 'ManagerNotEnoughSpace',
    managerAppName: 'Ethereum Classic',
  })
  await run(uninstallAppStep, 'Bitcoin')
  await run(installAppStep, 'Ethereum Classic')
  await run(uninstallAppStep, 'Ethereum')
  await expect(run(installAppStep, 'Ethereum Classic')).rejects.toMatchObject({
    name: 'ManagerAppDependencyMissing',
    dependencies: ['Ethereum'],
  })
})

test('a device between two systems is told from one that works', async () => {
  const first = () => firstValueFrom(managerTask({ ...target, request: null }))
  bench.device.configure({ mode: 'installer' })
  expect(await first()).toMatchObject({ type: 'osu', deviceInfo: { isOSU: true } })
  bench.device.configure({ mode: 'bootloader' })
  expect(await first()).toMatchObject({ type: 'bootloader' })
})

test('a task runs on each selected device, and its failure is an event', async () => {
  const selections = new BehaviorSubject<Selection>(undefined)
  const events: ({ type: string } | ManagerTaskEvent)[] = []
  runDeviceTask({ deviceSubject: selections, task: managerTask, request: null }).subscribe(event =>
    events.push(event),
  )
  expect(events).toEqual([{ type: 'deviceChange', device: null }])
  bench.device.configure({ answers: { answer: 'refuse', after: 0 } })
  selections.next({ deviceId: 'emulator-1', modelId: 'pelloB', wired: true })
  await expect.poll(() => events.at(-1)?.type).toBe('error')
  expect(events[1]).toMatchObject({ type: 'deviceChange', device: { modelId: 'pelloB' } })
  expect(events.map(mapSharedDeviceTaskError).at(-1)).toMatchObject({
    lockedDevice: false,
    error: { type: 'SharedError', name: 'UserRefusedAllowManager', retrying: false },
  })
  bench.device.configure({ answers: { answer: 'approve', after: 0 } })
  selections.next({ deviceId: 'other', modelId: 'tavro', wired: true })
  await expect.poll(() => events.at(-1)?.type).toBe('result')
})

test('a copy of the device is found out, and one that is half-updated', async () => {
  expect(await lastValueFrom(checkGenuine(target))).toEqual({ type: 'genuine' })
  bench.device.configure({ genuine: false })
  await expect(lastValueFrom(checkGenuine(target))).rejects.toMatchObject({
    name: 'CounterfeitDevice',
  })
  bench.device.configure({ genuine: true, mode: 'installer' })
  await expect(lastValueFrom(checkGenuine(target))).rejects.toMatchObject({
    name: 'FirmwareOrAppUpdateRequired',
  })
})

test.each([
  ['', 'GenuineCheckNotConfigured', 'ServiceNotConfigured'],
  ['ws://127.0.0.1:1', 'GenuineCheckUnavailable', 'ManagerServiceFailed'],
])('a device that no service can check is not called fine (%j)', async (address, name, cause) => {
  setEnv('BASE_SOCKET_URL', address)
  await expect(lastValueFrom(checkGenuine(target))).rejects.toMatchObject({
    name,
    cause: { name: cause },
  })
})

test('the polling follows a set-up, outlives a lock and ends in the bootloader', async () => {
  const results: OnboardingPollingResult[] = []
  const failed = vi.fn()
  bench.device.configure({ onboarded: false, onboardingStep: 7 })
  getOnboardingStatePolling({ ...target, pollingPeriodMs: 200 }).subscribe({
    next: result => results.push(result),
    error: failed,
  })
  const state = () => results.at(-1)?.onboardingState
  await expect.poll(state).toMatchObject({
    isOnboarded: false,
    currentOnboardingStep: 'Pin',
    seedPhraseWordCount: 24,
  })
  bench.device.lock()
  await expect
    .poll(() => results.at(-1))
    .toMatchObject({
      onboardingState: null,
      lockedDevice: true,
      allowedError: { name: 'LockedDeviceError' },
    })
  bench.device.unlock()
  bench.device.configure({ onboarded: true })
  await expect.poll(state).toMatchObject({ isOnboarded: true, currentOnboardingStep: 'Ready' })
  expect(failed).not.toHaveBeenCalled()
  bench.device.configure({ mode: 'bootloader' })
  await expect.poll(() => failed.mock.calls[0]?.[0]?.message).toMatch('Device in bootloader')
})
