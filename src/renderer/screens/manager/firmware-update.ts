import type { DeviceModelId } from '#core/device-models/device-model.ts'
import type { FirmwareUpdate } from '#device/manager/manager-protocol.ts'
import type { DeviceInfo } from '#device/older-transport/os-requests.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'

export type FirmwareUpdateRequest = {
  device: Device
  deviceModelId: DeviceModelId
  /** Before the update, or of the installer that an interrupted one has left. */
  deviceInfo: DeviceInfo
  /** Null when the device waits in its installer: the service then names the update. */
  firmware: FirmwareUpdate | null
  /** Names of the apps that the update removes. */
  installed: string[]
  /** The flow has ended. True: the device has a new system, and the apps are to come back. */
  onDrawerClose(appsToBeReinstalled?: boolean): void
}

/** Opens the drawer of the firmware update. Without it the manager offers none. */
export const openFirmwareUpdate: ((request: FirmwareUpdateRequest) => void) | undefined = undefined
