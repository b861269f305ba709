import { takeWhile } from 'rxjs'
import { expect, test, vi } from 'vitest'
import { DeviceManagementKit } from '../kit/device-management-kit.ts'
import { ScriptedDevice } from '../transports/scripted-device.ts'
import { TransportId } from '../transports/transport.ts'
import { connectDeviceUseCase, type DeviceConnectionResult } from './connect-device.ts'
import { type ConnectDeviceState, classifyConnectDeviceFailure } from './connect-device-state.ts'

const known = (deviceModelId: 'pelloB' | 'tavro') =>
  ({ transport: TransportId.webHid, deviceModelId, id: '', name: null }) as const

function start(kit: DeviceManagementKit, options = {}, leaveAt?: ConnectDeviceState['type']) {
  const states: ConnectDeviceState[] = []
  const onConnected = vi.fn<(result: DeviceConnectionResult) => void>()
  connectDeviceUseCase({
    dmk: kit,
    knownDevices: [known('pelloB'), known('tavro')],
    acceptedDeviceModelIds: [],
    mockServerTransportEnabled: true,
    onConnected,
    ...options,
  })
    .pipe(takeWhile(({ type }) => type !== leaveAt))
    .subscribe(state => states.push(state))
  const types = () => states.map(({ type }) => type)
  const selectFirst = async () => {
    await expect.poll(types).toEqual(['Loading', 'Discovering'])
    const found = states[1]?.type === 'Discovering' ? states[1].devices : []
    found[0]?.onSelect()
    return found.map(({ type }) => type)
  }
  return { states, types, onConnected, selectFirst }
}

test('a device that is not there is waited for, and its session is used again', async () => {
  const device = new ScriptedDevice(() => '9000')
  device.unplug()
  const kit = new DeviceManagementKit()
  kit.addTransport(device)

  const { types, onConnected, selectFirst } = start(kit)
  expect(await selectFirst()).toEqual(['not-available', 'not-available'])
  await expect.poll(() => types().at(-1)).toBe('WaitingForSelectedDevice')
  device.plug()
  await expect.poll(() => types().slice(-2)).toEqual(['Connecting', 'Connected'])
  const { sessionId, connectedDevice } = onConnected.mock.calls[0]?.[0] ?? {}
  expect(connectedDevice).toEqual({ modelId: 'pelloB', type: 'MOCK' })

  const second = start(kit)
  await expect.poll(second.types).toEqual(['Loading', 'Connected'])
  expect(second.onConnected.mock.calls[0]?.[0].sessionId).toBe(sessionId)

  const other = start(kit, { acceptedDeviceModelIds: ['kyra'] })
  await expect.poll(other.types).toEqual(['Loading', 'NoKnownDevice'])
})

test('a device that cannot be opened can be tried again, and who leaves opens none', async () => {
  const device = new ScriptedDevice(() => '9000')
  const kit = new DeviceManagementKit()
  kit.addTransport(device)

  const left = start(kit, {}, 'Connecting')
  expect(await left.selectFirst()).toEqual(['available', 'not-available'])
  await expect.poll(() => kit.listConnectedDevices()).toEqual([])
  expect(left.onConnected).not.toHaveBeenCalled()

  vi.spyOn(device, 'connect').mockRejectedValueOnce(new Error('held by another program'))
  const { states, types, selectFirst } = start(kit)
  await selectFirst()
  await expect.poll(() => types().at(-1)).toBe('ConnectionError')
  const failed = states.at(-1) as Extract<ConnectDeviceState, { type: 'ConnectionError' }>
  expect(classifyConnectDeviceFailure(failed, () => 'usb')).toMatchObject({
    failureType: 'ConnectionError',
    modelId: 'pelloB',
    transport: 'usb',
  })
  failed.retry()
  await expect.poll(() => types().at(-1)).toBe('Connected')
})
