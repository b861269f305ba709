import { createSelector, createSlice, type PayloadAction } from '@reduxjs/toolkit'
import { dequal } from 'dequal'
import { isDeviceModelId } from '#core/device-models/device-model.ts'
import { getEnv } from '#core/env/env.ts'
import type { KnownDevice } from '#device/intents/connect-device-state.ts'
import { TransportId } from '#device/transports/transport.ts'
import { addDevice, getEmulatorDeviceModelId } from './devices.slice.ts'
import type { RendererState } from './renderer-state.ts'
import {
  importSettings,
  setLastOnboardedDevice,
  setLastSeenDevice,
} from './settings/settings.slice.ts'
import type { KnownModel } from './settings/settings-state.ts'
import type { StoredPart } from './stored-part.ts'

export type { KnownDevice } from '#device/intents/connect-device-state.ts'

declare module './renderer-state.ts' {
  interface RendererState {
    knownDevices: KnownDevicesState
  }
}

/** One entry for each model, besides what the mock server offers. */
export type KnownDevicesState = { knownDevices: KnownDevice[] }

export const knownDevices = createSlice({
  name: 'knownDevices',
  initialState: { knownDevices: [] } as KnownDevicesState,
  reducers: {
    importKnownDevices: (_, { payload }: PayloadAction<KnownDevicesState>) => payload,
    seedMockServerKnownDevice: (state, { payload }: PayloadAction<KnownDevice>) => {
      state.knownDevices = [
        ...state.knownDevices.filter(device => !isOfMockServer(device)),
        payload,
      ]
    },
  },
  extraReducers: builder =>
    builder
      .addCase(importSettings, (state, { payload: { lastSeenDevice, lastOnboardedDevice } }) => {
        if (getEnv('IMITRA_API_PORT')) {
          state.knownDevices = [state.knownDevices.find(isEmulator) ?? toEmulator()]
        } else if (state.knownDevices.length === 0) {
          addModel(
            state,
            lastSeenDevice ? { modelId: lastSeenDevice.modelId } : lastOnboardedDevice,
          )
        }
      })
      .addCase(setLastSeenDevice, (state, { payload }) => addModel(state, payload.lastSeenDevice))
      .addCase(setLastOnboardedDevice, (state, { payload }) => addModel(state, payload))
      .addCase(addDevice, (state, { payload }) => addModel(state, payload)),
})
export const { importKnownDevices, seedMockServerKnownDevice } = knownDevices.actions

function addModel(state: KnownDevicesState, model: KnownModel | null): void {
  if (!model) return
  if (getEnv('IMITRA_API_PORT')) {
    state.knownDevices = [toEmulator(model.modelId)]
    return
  }
  const { knownDevices } = state
  const entry = toKnownDevice(model)
  const sameModel = knownDevices.filter(
    ({ deviceModelId }) => deviceModelId === entry.deviceModelId,
  )
  const previous = sameModel.find(device => !isOfMockServer(device))
  if (previous) Object.assign(previous, entry, { name: entry.name ?? previous.name })
  else if (sameModel.length === 0) knownDevices.push(entry)
}

function toKnownDevice({ modelId, deviceName }: KnownModel): KnownDevice {
  return {
    transport: TransportId.webHid,
    deviceModelId: modelId,
    id: '',
    name: deviceName ?? null,
  }
}

/** The emulator is one device, whose model may change from one start to the next. */
function toEmulator(deviceModelId = getEmulatorDeviceModelId()): KnownDevice {
  return { transport: TransportId.emulator, deviceModelId, id: '', name: null }
}

function isEmulator({ transport }: KnownDevice): boolean {
  return transport === TransportId.emulator
}

function isOfMockServer({ transport }: KnownDevice): boolean {
  return transport === TransportId.mockServer
}

export function knownDevicesSelector({ knownDevices }: RendererState): KnownDevice[] {
  return knownDevices.knownDevices
}

type PersistedKnownDevice = Omit<KnownDevice, 'transport'> & { transport: string }
type PersistedKnownDevices = { knownDevices: PersistedKnownDevice[] }

/** Without emulators and mock servers, which are there for one run. */
export const persistedKnownDevicesSelector = createSelector(
  [knownDevicesSelector],
  (devices): PersistedKnownDevices => ({
    knownDevices: devices
      .filter(({ transport }) => transport === TransportId.webHid)
      .map(device => ({ ...device, transport: 'webhid' })),
  }),
  { memoizeOptions: { resultEqualityCheck: dequal } },
)

export function fromPersistedKnownDevice(device: PersistedKnownDevice): KnownDevice | null {
  return device.transport === 'webhid' ? { ...device, transport: TransportId.webHid } : null
}

export const storedKnownDevices: StoredPart<Partial<PersistedKnownDevices>> = {
  keyPath: 'knownDevices',
  select: persistedKnownDevicesSelector,
  restore({ knownDevices }) {
    if (!Array.isArray(knownDevices) || getEnv('IMITRA_API_PORT')) return undefined
    const usable = knownDevices
      .filter(device => isDeviceModelId(device?.deviceModelId))
      .flatMap(device => fromPersistedKnownDevice(device) ?? [])
    return usable.length > 0 ? importKnownDevices({ knownDevices: usable }) : undefined
  },
}
