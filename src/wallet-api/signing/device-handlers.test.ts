import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { DeviceManagementKit } from '#device/kit/device-management-kit.ts'
import { setDeviceManagementKit } from '#device/kit/shared-kit.ts'
import { ScriptedDevice } from '#device/transports/scripted-device.ts'
import type { AppHost } from '../handlers/app-host.ts'
import { walletApiTracker } from '../handlers/tracker.ts'
import { AppPage } from '../server/app-page.ts'
import { testManifest } from '../testing/test-manifest.ts'
import { createDeviceHandlers } from './device-handlers.ts'
import { getDeviceHolder } from './device-holders.ts'
import { createPendingRequestTracker } from './pending-requests.ts'

let kit: DeviceManagementKit
let device: ScriptedDevice
let page: AppPage
const chooseDevice = vi.fn(({ onSuccess }) => onSuccess(''))

beforeEach(() => {
  kit = new DeviceManagementKit()
  setDeviceManagementKit(kit)
  device = new ScriptedDevice(async apdu => {
    await new Promise(resolve => setTimeout(resolve, 5))
    return `${apdu.slice(2, 4)}9000`
  })
  kit.addTransport(device)
  page = new AppPage(testManifest)
})
afterEach(() => page.close())

const open = () =>
  createDeviceHandlers({
    manifest: testManifest,
    getAccounts: () => [],
    rememberChosen() {},
    getWalletState: () => ({ accountNames: {} }),
    getPage: () => page,
    dispatch: vi.fn(),
    uiHooks: { chooseDevice },
    tracking: walletApiTracker,
  } satisfies AppHost) as Required<ReturnType<typeof createDeviceHandlers>>

test('an app speaks with the device that the user chose, until it or its page lets go', async () => {
  const handlers = open()
  const exchange = (transportId: string, ins: string) =>
    handlers['device.exchange']({ transportId, apduHex: `e0${ins}000000` })
  await expect(exchange('', '01')).rejects.toThrow('No device transport')

  const id = await handlers['device.open']({})
  expect(getDeviceHolder()?.name).toBe(testManifest.name)
  // Asked at once, each gets the answer to its own command.
  expect(await Promise.all([exchange(id, '01'), exchange(id, '02'), exchange(id, '03')])).toEqual([
    '019000',
    '029000',
    '039000',
  ])
  const next = await handlers['device.open']({})
  await expect(exchange(id, '04')).rejects.toThrow('No device transport')
  expect(await handlers['device.close']({ transportId: next })).toBe(next)
  await expect(exchange(next, '05')).rejects.toThrow('No device transport')

  const last = await handlers['device.open']({})
  page.close()
  expect(getDeviceHolder()).toBeUndefined()
  await expect(exchange(last, '06')).rejects.toThrow('No device transport')
  await expect(handlers['device.open']({})).rejects.toThrow('the app was closed')
  expect(device.received.map(apdu => apdu.slice(2, 4))).toEqual(['01', '02', '03'])
})

test('a newer request ends the one before it, but not a committed one', async () => {
  const tracker = createPendingRequestTracker<string>()
  const first = tracker.begin()
  const firstId = tracker.getId() ?? ''
  const second = tracker.begin()
  await expect(first).rejects.toThrow('RequestCancelled')
  const secondId = tracker.getId() ?? ''
  tracker.cancel(firstId)
  tracker.markCommitted(secondId)
  tracker.cancel()
  expect(tracker.getId()).toBe(secondId)
  const third = tracker.begin()
  tracker.settle(secondId, 'done')
  expect(await second).toBe('done')
  tracker.reject(tracker.getId() ?? '', new Error('refused'))
  await expect(third).rejects.toThrow('refused')
  expect(tracker.getId()).toBeUndefined()
})
