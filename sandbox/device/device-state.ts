import type { DeviceConfiguration } from '#device/transports/emulator-protocol.ts'
import type { AppRun, DeviceApp } from './device-app.ts'

export type StoredApp = { app: DeviceApp; bytes: number; data: Uint8Array }

export type DeviceState = Omit<Required<DeviceConfiguration>, 'apps'> & {
  plugged: boolean
  connection: number
  locked: boolean
  /** The user let the manager service in since the last restart. */
  managerAllowed: boolean
  /** Usages of the certificates that came since the app was opened. */
  certificates: Set<number>
  installed: Map<string, StoredApp>
  running: { app: DeviceApp; answer: AppRun } | null
  /** Of the recovery phrase that is being written down or typed in, and which word it is at. */
  words: number
  word: number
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
    firmware: LATEST_FIRMWARE,
    languageId: 0,
    onboarded: true,
    onboardingStep: 0,
    recoveryCard: 'none',
    words: 24,
    word: 0,
    genuine: true,
    answers: 'buttons',
    blindSigning: false,
    mode: 'system',
    plugged: true,
    connection: 1,
    locked: false,
    managerAllowed: false,
    certificates: new Set(),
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

export const LATEST_FIRMWARE = '2.3.0'
/** The manager service updates a device that still has it. */
export const PREVIOUS_FIRMWARE = '2.2.0'

/** Back to how it left the factory, with the firmware that it has got meanwhile. */
export function eraseDevice(state: DeviceState): void {
  const { model, battery, charging, firmware, genuine, answers, plugged, connection } = state
  const kept = { model, battery, charging, firmware, genuine, answers, plugged, connection }
  Object.assign(state, newDeviceState(), kept, { onboarded: false })
}
