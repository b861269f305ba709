import { useState } from 'react'
import { tap } from 'rxjs'
import { type DeviceActionHook, useDeviceEvents } from '../connect-app/device-action-hook.ts'
import {
  type DeviceProgress,
  initialProgress,
  reduceDeviceEvents,
} from '../connect-app/device-progress.ts'
import type { DeviceInfo } from '../device-access/os-requests.ts'
import type { FirmwareUpdate } from '../manager/manager-protocol.ts'
import {
  type FirmwareUpdateEvent,
  type FirmwareUpdateRequest,
  updateFirmware,
} from './update-firmware.ts'

/** What the manager service offers as a device's next firmware. */
export type FirmwareUpdateContext = FirmwareUpdate

type Step = 'preparing' | 'CLS' | 'transfer' | 'restarting'

type State = DeviceProgress & {
  step: Step
  /** Of the transfer, from 0 to 1. */
  progress: number
  /** The device shows the firmware and waits for its user. */
  displayedOnDevice: boolean
  updatedDeviceInfo: DeviceInfo | null
}
export type FirmwareUpdateState = State & {
  hasHash: boolean
  /** The lock-screen picture before the update, as hexadecimal text. */
  CLSBackup: string
  onRetry(): void
}
export type FirmwareUpdateResult = { updatedDeviceInfo: DeviceInfo; CLSBackup: string }

export const firmwareUpdateDeviceAction: DeviceActionHook<
  FirmwareUpdateRequest,
  FirmwareUpdateState,
  FirmwareUpdateResult
> = {
  useHook(device, request) {
    // The device goes away and comes back as another one: the update stays with the first.
    const [updated, setUpdated] = useState(device)
    if (device && !updated) setUpdated(device)
    // A second try may start when the picture is gone already.
    const [CLSBackup, keepPicture] = useState('')
    const state = useDeviceEvents({
      device: updated,
      name: 'firmware-update',
      job: request.firmware.final.name,
      run: ({ deviceId }) =>
        updateFirmware({ ...request, deviceId }).pipe(
          tap(
            event => event.type === 'picture-saved' && keepPicture(kept => kept || event.picture),
          ),
        ),
      initial,
      reduce,
    })
    return { ...state, CLSBackup, hasHash: request.firmware.osu.hash !== '' }
  },
  mapResult: ({ updatedDeviceInfo, CLSBackup }) =>
    updatedDeviceInfo && { updatedDeviceInfo, CLSBackup },
}

const initial: State = {
  ...initialProgress,
  step: 'preparing',
  progress: 0,
  displayedOnDevice: false,
  updatedDeviceInfo: null,
}

const reduce = reduceDeviceEvents<State, FirmwareUpdateEvent>(initial, {
  'saving-picture': () => ({ step: 'CLS' }),
  'picture-saved': () => ({ step: 'preparing' }),
  'firmware-shown': () => ({ displayedOnDevice: true }),
  transfer: ({ progress }) => ({ step: 'transfer', progress, displayedOnDevice: false }),
  restarting: () => ({ step: 'restarting' }),
  updated: ({ deviceInfo }) => ({ updatedDeviceInfo: deviceInfo }),
})
