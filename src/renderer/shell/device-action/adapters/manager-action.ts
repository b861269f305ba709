import { useState } from 'react'
import { debounce, of, timer } from 'rxjs'
import { type DeviceActionHook, useDeviceEvents } from '#device/connect-app/device-action-hook.ts'
import {
  type DeviceProgress,
  initialProgress,
  reduceDeviceEvents,
} from '#device/connect-app/device-progress.ts'
import type { SelectedDevice } from '#device/connect-app/selected-device.ts'
import type { DeviceInfo } from '#device/device-access/os-requests.ts'
import {
  type ManagerResult,
  type ManagerTaskEvent,
  managerTask,
} from '#device/tasks/manager-task.ts'

export type ManagerActionState = DeviceProgress & {
  deviceInfo: DeviceInfo | null
  /** What the device calls itself on the secure channel. */
  deviceId: string | null
  allowManagerGranted: boolean
  result: ManagerResult | null
}

export type RepairControls = {
  /** The device is left to the repair while it is open. */
  repairModalOpened: { auto: boolean } | null
  onRepairModal(open: boolean): void
  onAutoRepair(): void
  closeRepairModal(): void
}

export type ManagerActionResult = {
  device: SelectedDevice
  deviceInfo: DeviceInfo
  /** Stays the same for the life of the device. Null where the service does not tell it. */
  lastingId: string | null
  /** Null while the device waits for the second half of a firmware update. */
  result: ManagerResult | null
}

type ManagerRequest = { cancelExecution?: boolean } | null | undefined

/** Reads what the device has and what it could have. */
export const managerAction: DeviceActionHook<
  ManagerRequest,
  ManagerActionState & RepairControls & { onRetry(): void },
  ManagerActionResult
> = {
  useHook(device, request) {
    const [repairModalOpened, setRepair] = useState<{ auto: boolean } | null>(null)
    const state = useDeviceEvents({
      device,
      name: 'manager',
      job: request?.cancelExecution || repairModalOpened ? undefined : 'read',
      run: ({ deviceId, deviceName }) =>
        managerTask({ deviceId, deviceName, request }).pipe(debounce(waitIfReplaceable)),
      initial,
      reduce,
    })
    return {
      ...state,
      repairModalOpened,
      onRepairModal: open => setRepair(open ? { auto: false } : null),
      onAutoRepair: () => setRepair({ auto: true }),
      closeRepairModal: () => setRepair(null),
    }
  },
  mapResult: ({ device, deviceInfo, deviceId: lastingId, result }) =>
    device && deviceInfo && (result || deviceInfo.isOSU)
      ? { device, deviceInfo, lastingId, result }
      : null,
}

/** Of a burst of such events only the last one is worth drawing. */
const waitIfReplaceable = (event: ManagerTaskEvent & { replaceable?: boolean }) =>
  event.replaceable ? timer(100) : of(0)

const initial: ManagerActionState = {
  ...initialProgress,
  deviceInfo: null,
  deviceId: null,
  allowManagerGranted: false,
  result: null,
}

const reduce = reduceDeviceEvents<ManagerActionState, ManagerTaskEvent>(initial, {
  osu: ({ deviceInfo }) => ({ deviceInfo }),
  bootloader: ({ deviceInfo }) => ({ deviceInfo }),
  listingApps: ({ deviceInfo }) => ({ isLoading: true, deviceInfo }),
  'device-permission-granted': () => ({ isLoading: true, allowManagerGranted: true }),
  'device-id': ({ deviceId }) => ({ isLoading: true, deviceId }),
  result: ({ result }) => ({ result }),
})
