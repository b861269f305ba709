import type { DeviceConfiguration } from '#device/transports/emulator-protocol.ts'
import type { AppRun, DeviceApp } from './device-app.ts'

export type StoredApp = { app: DeviceApp; bytes: number; data: Uint8Array }

export type DeviceState = Omit<Required<DeviceConfiguration>, 'apps'> & {
  plugged: boolean
  connection: number
  locked: boolean
  /** The user let the manager service in since the last restart. */
  managerAllowed: boolean
  installed: Map<string, StoredApp>
  running: { app: DeviceApp; answer: AppRun } | null
  /** The lock-screen picture in its container. */
  picture: Uint8Array | null
  /** Half of a backup or of an installation, waiting for the rest. */
  outgoingData: Uint8Array
  incomingData: { stored: StoredApp; size: number; data: Uint8Array } | null
  incomingPicture: Uint8Array | null
  incomingApp: DeviceApp | null
  incomingFirmware: string | null
}

export function newDeviceState(): DeviceState {
  return {
    model: 'pelloB',
    name: '',
    battery: 80,
    charging: true,
    firmware: CURRENT_FIRMWARE,
    languageId: 0,
    onboarded: true,
    onboardingStep: 0,
    genuine: true,
    answers: 'buttons',
    mode: 'system',
    plugged: true,
    connection: 1,
    locked: false,
    managerAllowed: false,
    installed: new Map(),
    running: null,
    picture: null,
    outgoingData: new Uint8Array(),
    incomingData: null,
    incomingPicture: null,
    incomingApp: null,
    incomingFirmware: null,
  }
}

export const CURRENT_FIRMWARE = '2.2.0'

/** What is left of the device's memory is for apps. */
export const FIRMWARE_BYTES = 180 * 1024

/** Grows with the name, so that each app has its own size and always the same. */
export function appSize({ name }: DeviceApp): number {
  const letters = [...name].reduce((sum, letter) => sum + letter.charCodeAt(0), 0)
  return 40_000 + (letters % 40) * 1_500
}
