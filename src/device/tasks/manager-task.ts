import { findDeviceLanguage } from '#core/device-models/device-languages.ts'
import {
  type DeviceModel,
  type DeviceModelId,
  getDeviceModel,
} from '#core/device-models/device-model.ts'
import { isCustomLockScreenSupported } from '#core/device-models/lock-screen-specs.ts'
import { DeviceNotOnboarded } from '#core/errors/device-errors.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { reachDashboard } from '../connect-app/dashboard.ts'
import {
  type DeviceJobTools,
  type DeviceStepEvent,
  getOpenDevice,
  runDeviceJob,
} from '../connect-app/device-job.ts'
import { listInstalledApps } from '../connect-app/install-missing-apps.ts'
import { readDeviceName } from '../connect-app/read-device-name.ts'
import type { DeviceInfo } from '../device-access/os-requests.ts'
import { getCustomImageSize } from '../firmware/lock-screen-picture.ts'
import type { AppCatalogueEntry } from '../manager/app-catalogue.ts'
import type { InstalledAppState } from '../manager/app-manager-state.ts'
import { ManagerApiClient } from '../manager/manager-api.ts'
import type { FirmwareUpdate } from '../manager/manager-protocol.ts'
import type { DeviceTask } from './run-device-task.ts'

/** Everything that the device manager shows at first. */
export type ManagerResult = {
  deviceInfo: DeviceInfo
  deviceModel: DeviceModel
  /** The name that the user gave the device. */
  deviceName?: string
  apps: AppCatalogueEntry[]
  installed: Pick<InstalledAppState, 'name' | 'version' | 'blocks'>[]
  firmwareUpdate: FirmwareUpdate | null
  firmwareBytes: number
  languagePackBytes: number
  /** Of the lock-screen picture. */
  customImageBlocks: number
}

export type ManagerTaskEvent =
  | DeviceStepEvent
  /** The device waits for the second half of a firmware update, or for a repair. */
  | { type: 'osu' | 'bootloader'; deviceInfo: DeviceInfo }
  | { type: 'listingApps'; deviceInfo: DeviceInfo }
  | { type: 'device-id'; deviceId: string }
  | { type: 'result'; result: ManagerResult }

/** Reads what a device has and what it could have. */
export const managerTask: DeviceTask<unknown, ManagerTaskEvent> = target =>
  runDeviceJob<ManagerTaskEvent>(target, async tools => {
    const deviceInfo = await reachDashboard(tools)
    if (deviceInfo.isBootloader) return tools.emit({ type: 'bootloader', deviceInfo })
    if (deviceInfo.isOSU) return tools.emit({ type: 'osu', deviceInfo })
    if (!deviceInfo.onboarded) throw new DeviceNotOnboarded()
    tools.emit({ type: 'listingApps', deviceInfo })
    tools.emit({ type: 'result', result: await readDevice(tools, deviceInfo) })
  })

async function readDevice(
  tools: DeviceJobTools<ManagerTaskEvent>,
  deviceInfo: DeviceInfo,
): Promise<ManagerResult> {
  const service = new ManagerApiClient()
  const [apps, firmware, languages] = await Promise.all([
    service.listApps(deviceInfo),
    service.getFirmware(deviceInfo),
    service.listLanguagePackages(deviceInfo),
  ])
  const deviceModel = getDeviceModel(getOpenDevice(tools.transport).modelId)
  const blockSize = deviceModel.getBlockSize(deviceInfo.version)
  const { apps: installed, deviceId } = await listInstalledApps(tools, deviceInfo)
  if (deviceId) tools.emit({ type: 'device-id', deviceId })
  const language = findDeviceLanguage(deviceInfo.languageId)
  return {
    deviceInfo,
    deviceModel,
    deviceName: await readDeviceName(tools.transport),
    apps,
    installed: installed.map(({ name, version, bytes }) => ({
      name,
      version,
      blocks: Math.ceil(bytes / blockSize),
    })),
    firmwareUpdate: firmware.update,
    firmwareBytes: firmware.current.bytes,
    languagePackBytes: languages.find(pack => pack.language === language)?.bytes ?? 0,
    customImageBlocks: Math.ceil(
      (await readPictureBytes(tools.transport, deviceModel.id)) / blockSize,
    ),
  }
}

async function readPictureBytes(transport: DeviceTransport, modelId: DeviceModelId) {
  return isCustomLockScreenSupported(modelId) ? getCustomImageSize(transport) : 0
}
