import { createAction, createReducer, createSelector } from '@reduxjs/toolkit'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { getEnv } from '#core/env/env.ts'
import type { SelectedDevice as Device } from '#device/connect-app/selected-device.ts'
import type { RendererState } from './renderer-state.ts'

declare module './renderer-state.ts' {
  interface RendererState {
    devices: DevicesState
  }
}

export type { SelectedDevice as Device } from '#device/connect-app/selected-device.ts'

export type DevicesState = { currentDevice: Device | null; devices: Device[] }

export const addDevice = createAction<Device>('ADD_DEVICE')
export const removeDevice = createAction<Device>('REMOVE_DEVICE')
export const resetDevices = createAction('RESET_DEVICES')

const initialState: DevicesState = { currentDevice: null, devices: [] }

export const devices = {
  reducerPath: 'devices',
  reducer: createReducer(initialState, builder =>
    builder
      .addCase(addDevice, ({ devices }, { payload: device }) => {
        const isListed = devices.some(({ deviceId }) => deviceId === device.deviceId)
        const listed = isListed ? devices : [...devices, device]
        return { devices: listed, currentDevice: listed.at(-1) ?? null }
      })
      .addCase(removeDevice, ({ devices, currentDevice }, { payload: { deviceId } }) => ({
        devices: devices.filter(device => device.deviceId !== deviceId),
        currentDevice: currentDevice?.deviceId === deviceId ? null : currentDevice,
      }))
      .addCase(resetDevices, () => initialState),
  ),
} as const

/** Mock runs and the emulator always have a device. */
export const getCurrentDevice = createSelector(
  [(state: RendererState) => state.devices.currentDevice],
  (connected): Device | null => {
    if (getEnv('MOCK') && !getEnv('MOCK_NO_BYPASS')) return syntheticDevice('pelloA')
    if (getEnv('IMITRA_API_PORT')) return syntheticDevice(getEmulatorDeviceModelId())
    return connected
  },
)

function syntheticDevice(modelId: DeviceModelId): Device {
  return { deviceId: '', modelId, wired: true }
}

const emulatedModels: Record<string, DeviceModelId> = {
  pelloA: 'pelloA',
  pelloC: 'pelloC',
  tavro: 'tavro',
  mirel: 'mirel',
  pelloGen5: 'kyra',
}

export function getEmulatorDeviceModelId(): DeviceModelId {
  return emulatedModels[getEnv('IMITRA_DEVICE')] ?? 'pelloB'
}
