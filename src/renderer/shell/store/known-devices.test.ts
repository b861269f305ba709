import { afterEach, describe, expect, it } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import { TransportId } from '#device/transports/transport.ts'
import { createStore } from './create-store.ts'
import { addDevice, getCurrentDevice, removeDevice } from './devices.slice.ts'
import {
  type KnownDevice,
  knownDevicesSelector,
  persistedKnownDevicesSelector,
  seedMockServerKnownDevice,
  storedKnownDevices,
} from './known-devices.slice.ts'
import { importSettings } from './settings/settings.slice.ts'

describe('known devices', () => {
  const connected = { deviceId: 'usb', modelId: 'tavro', wired: true } as const
  const known = (
    name: string | null,
    transport: KnownDevice['transport'] = TransportId.webHid,
  ) => ({
    transport,
    deviceModelId: 'tavro' as const,
    id: '',
    name,
  })
  afterEach(() => setEnv('IMITRA_API_PORT', ''))

  it('has one of each model, under its last name', () => {
    const store = createStore()
    store.dispatch(addDevice({ ...connected, deviceName: 'Mine' }))
    store.dispatch(addDevice(connected))
    expect(knownDevicesSelector(store.getState())).toEqual([known('Mine')])
  })

  it('lets the mock server stand in for its model', () => {
    const store = createStore()
    for (const name of ['first', 'second'])
      store.dispatch(seedMockServerKnownDevice(known(name, TransportId.mockServer)))
    store.dispatch(addDevice(connected))
    expect(knownDevicesSelector(store.getState())).toEqual([
      known('second', TransportId.mockServer),
    ])
  })

  it('comes back from the database, without what was there for one run', () => {
    const store = createStore()
    const unchanged = persistedKnownDevicesSelector(store.getState())
    store.dispatch(
      seedMockServerKnownDevice({ ...known('m', TransportId.mockServer), deviceModelId: 'mirel' }),
    )
    expect(storedKnownDevices.select(store.getState())).toBe(unchanged)

    store.dispatch(addDevice(connected))
    const stored = structuredClone(persistedKnownDevicesSelector(store.getState()))
    const restored = createStore()
    restored.dispatch(storedKnownDevices.restore(stored) as ReturnType<typeof addDevice>)
    expect(knownDevicesSelector(restored.getState())).toEqual([known(null)])
  })

  it('is the emulator alone while there is one', () => {
    const store = createStore()
    store.dispatch(addDevice(connected))
    setEnv('IMITRA_API_PORT', '9998')
    store.dispatch(importSettings({}))
    expect(knownDevicesSelector(store.getState())).toEqual([
      { ...known(null, TransportId.emulator), deviceModelId: 'pelloB' },
    ])
    store.dispatch(addDevice(connected))
    store.dispatch(importSettings({}))
    expect(knownDevicesSelector(store.getState())).toEqual([known(null, TransportId.emulator)])
    expect(getCurrentDevice(store.getState())).toEqual(connected)
    store.dispatch(removeDevice(connected))
    expect(getCurrentDevice(store.getState())).toBeNull()
  })
})
