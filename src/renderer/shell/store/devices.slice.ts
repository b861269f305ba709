import { createAction, createReducer } from '@reduxjs/toolkit'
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

const mockedDevice: Device = { deviceId: '', modelId: 'pelloA', wired: true }

/** Mock runs always have a device. */
export function getCurrentDevice({ devices }: RendererState): Device | null {
  return getEnv('MOCK') && !getEnv('MOCK_NO_BYPASS') ? mockedDevice : devices.currentDevice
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
