import { lastValueFrom, tap, toArray } from 'rxjs'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { DeviceConfiguration } from '../transports/emulator-protocol.ts'
import { type AppRequest, resolveAppRequest } from './app-request.ts'
import { connectAppWithDmk } from './connect-app.ts'
import { type SandboxWithKit, startSandboxWithKit } from './sandbox-with-kit.ts'

let bench: SandboxWithKit
beforeEach(async () => {
  bench = await startSandboxWithKit()
  configure({ answers: { answer: 'approve', after: 0 } })
})
afterEach(() => bench.stop())

const configure = (settings: DeviceConfiguration) => bench.device.configure(settings)

/** The types of the events, without repetitions in a row. Whoever is asked to unlock the device does. */
async function connect(request: AppRequest, options = {}): Promise<string[]> {
  const events = connectAppWithDmk(options)({ deviceId: '', request: resolveAppRequest(request) })
  const unlock = tap(({ type }: { type: string }) => {
    if (type === 'lockedDevice') bench.device.unlock()
  })
  const types = (await lastValueFrom(events.pipe(unlock, toArray()))).map(({ type }) => type)
  return types.filter((type, index) => type !== types[index - 1])
}

test('opens an installed app, also over another one', async () => {
  configure({ apps: ['Ethereum', 'Bitcoin'] })
  expect(await connect({ appName: 'Ethereum' })).toEqual(['ask-open-app', 'opened'])
  expect(await connect({ appName: 'Ethereum' })).toEqual(['opened'])
  expect(await connect({ appName: 'Bitcoin' })).toEqual(['appDetected', 'ask-open-app', 'opened'])
  expect(await connect({ appName: 'OSMAR' })).toEqual(['appDetected', 'opened'])
})

const install = [
  'device-permission-requested',
  'device-permission-granted',
  'listed-apps',
  'installing-app',
]

test('installs what is missing, and leaves a ready app alone', async () => {
  const request = {
    appName: 'Bitcoin',
    dependencies: [{ appName: 'Ethereum' }, getCryptoCurrencyById('ripple')],
  }
  expect(await connect(request)).toEqual([
    ...install,
    'ask-open-app',
    'app-missing',
    ...install,
    'ask-open-app',
    'opened',
  ])
  expect(await connect(request)).toEqual(['opened'])
})

test.each<[string, AppRequest, DeviceConfiguration, object]>([
  [
    'a refusal',
    { appName: 'Ethereum' },
    { answers: { answer: 'refuse', after: 0 } },
    { name: 'UserRefusedOnDevice' },
  ],
  [
    'no manager',
    { appName: 'Bitcoin' },
    { answers: { answer: 'refuse', after: 0 } },
    { name: 'UserRefusedAllowManager' },
  ],
  ['a new device', { appName: 'OSMAR' }, { onboarded: false }, { name: 'DeviceNotOnboarded' }],
  [
    'a half update',
    { appName: 'Ethereum' },
    { mode: 'installer' },
    { name: 'FirmwareOrAppUpdateRequired' },
  ],
  [
    'an unknown app',
    { appName: 'Nothing' },
    {},
    { name: 'NoSuchAppOnProvider', appName: 'Nothing' },
  ],
  [
    'no installation',
    { appName: 'Bitcoin', skipAppInstallIfNotFound: true },
    {},
    { name: 'AppNotInstalled', appNames: ['Bitcoin'] },
  ],
  [
    'old firmware',
    { appName: 'Ethereum', requireLatestFirmware: true },
    { firmware: '2.2.0' },
    { name: 'LatestFirmwareVersionRequired' },
  ],
  [
    'an old app',
    { appName: 'Cosmos' },
    { apps: ['Cosmos@1.0.0'] },
    { name: 'UpdateYourApp', managerAppName: 'Cosmos' },
  ],
])('%s is an error that screens know', async (_case, request, settings, error) => {
  configure(settings)
  await expect(connect(request)).rejects.toMatchObject(error)
})

test('a locked device is waited for', async () => {
  bench.device.lock()
  expect(await connect({ appName: 'Ethereum' })).toEqual(['lockedDevice', 'ask-open-app', 'opened'])
})

const question = () => bench.device.screen().question?.title
const openSessions = () => bench.kit.listConnectedDevices().length

test('unplugging in the middle is an error, and leaves no session', async () => {
  configure({ answers: 'buttons' })
  const connecting = connect({ appName: 'Ethereum' })
  await expect.poll(question).toBe('Open Ethereum')
  bench.device.unplug()
  await expect(connecting).rejects.toMatchObject({ name: 'DisconnectedDeviceDuringOperation' })
  await expect.poll(openSessions).toBe(0)
})

test('who leaves in the middle frees the device for the next', async () => {
  configure({ answers: 'buttons' })
  const request = resolveAppRequest({ appName: 'Bitcoin' })
  const connecting = connectAppWithDmk()({ deviceId: '', request }).subscribe()
  await expect.poll(question).toBe('Allow manager')
  connecting.unsubscribe()
  const next = connect({ appName: 'Ethereum' })
  bench.device.approve()
  await expect.poll(question).toBe('Open Ethereum')
  bench.device.approve()
  expect((await next).at(-1)).toBe('opened')
  await expect.poll(openSessions).toBe(0)
})
