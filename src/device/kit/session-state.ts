import type { DeviceModelId } from '#core/device-models/device-model.ts'

export type DeviceStatus = (typeof DeviceStatus)[keyof typeof DeviceStatus]
export const DeviceStatus = {
  CONNECTED: 'CONNECTED',
  LOCKED: 'LOCKED',
  BUSY: 'BUSY',
  NOT_CONNECTED: 'NOT_CONNECTED',
} as const

export type DeviceSessionStateType =
  (typeof DeviceSessionStateType)[keyof typeof DeviceSessionStateType]
export const DeviceSessionStateType = {
  /** The device answers, but what runs on it is not known yet. */
  Connected: 'Connected',
  Ready: 'Ready',
} as const

export type RunningApp = { name: string; version: string }
export type FirmwareVersion = { os: string; mcu?: string; bootloader?: string }

export type DeviceSessionState = {
  sessionStateType: DeviceSessionStateType
  deviceStatus: DeviceStatus
  deviceModelId: DeviceModelId
  deviceName?: string
  currentApp?: RunningApp
  firmwareVersion?: FirmwareVersion
}
