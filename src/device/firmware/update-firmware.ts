import type { Observable } from 'rxjs'
import { createEventStream } from '#core/async/event-stream.ts'
import { isCustomLockScreenSupported } from '#core/device-models/lock-screen-specs.ts'
import { UserRefusedFirmwareUpdate } from '#core/errors/device-errors.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { reachDashboard } from '../connect-app/dashboard.ts'
import {
  type DeviceJobTools,
  type DeviceStepEvent,
  getOpenDevice,
  runDeviceJob,
} from '../connect-app/device-job.ts'
import type { DeviceInfo } from '../device-access/os-requests.ts'
import type { FirmwareUpdate } from '../manager/manager-protocol.ts'
import { type ChannelRequest, runOnSecureChannel } from '../manager/secure-channel.ts'
import { type DeviceMode, followRestart, getDeviceMode } from './device-restart.ts'
import { type AppDataStorage, saveAppData } from './keep-app-data.ts'
import { readCustomImage } from './lock-screen-picture.ts'

export type FirmwareUpdateRequest = {
  firmware: FirmwareUpdate
  /** An update removes all apps. The data of these is saved before, for their return. */
  appData?: { apps: string[]; storage: AppDataStorage }
  /** Gets the lock-screen picture, or an empty text. What it refuses stops the update in time. */
  onSave?: (picture: string) => Promise<void>
  /** For another try: a device that was plugged in again asks for its PIN first. */
  waitsForUnlock?: boolean
}

export type FirmwareUpdateEvent =
  | DeviceStepEvent
  | { type: 'saving-picture' }
  | { type: 'picture-saved'; picture: string }
  /** The device shows the firmware's identifier, for comparison. */
  | { type: 'firmware-shown' }
  | { type: 'transfer'; progress: number }
  | { type: 'restarting'; from: DeviceMode }
  | { type: 'updated'; deviceInfo: DeviceInfo }

type Job = DeviceJobTools<FirmwareUpdateEvent>

/**
 * Takes a device from one restart to the next until it runs the new firmware. An update that was cut
 * short goes on where it stopped, because each mode of the device has one thing that comes next.
 */
export function updateFirmware({
  deviceId,
  ...request
}: FirmwareUpdateRequest & { deviceId: string }): Observable<FirmwareUpdateEvent> {
  return createEventStream<FirmwareUpdateEvent>(async tools => {
    const { emit, follow } = tools
    const run = (work: (job: Job) => Promise<void>) =>
      follow(runDeviceJob<FirmwareUpdateEvent>({ deviceId }, work), emit)

    let last = await run(async job => {
      const { waitsForUnlock = false } = request
      const device = await reachDashboard(job, { waitsForUnlock })
      // Another try may come after the last restart.
      if (isUpdated(device, request)) return job.emit({ type: 'updated', deviceInfo: device })
      const picture = getDeviceMode(device) === 'system' ? await saveBeforeUpdate(job, request) : ''
      await request.onSave?.(picture)
      await installNext(job, device, request)
    })
    while (last.type === 'restarting') {
      const device = await followRestart(tools, last.from)
      if (getDeviceMode(device) === 'system') return emit({ type: 'updated', deviceInfo: device })
      last = await run(job => installNext(job, device, request))
    }
  })
}

function isUpdated(device: DeviceInfo, { firmware }: FirmwareUpdateRequest): boolean {
  return getDeviceMode(device) === 'system' && device.version === firmware.final.name
}

/** What the update would take away. Gives the picture. */
async function saveBeforeUpdate(job: Job, { appData }: FirmwareUpdateRequest): Promise<string> {
  const { transport, emit } = job
  let picture = ''
  if (isCustomLockScreenSupported(getOpenDevice(transport).modelId)) {
    emit({ type: 'saving-picture' })
    picture = await readCustomImage(transport)
    emit({ type: 'picture-saved', picture })
  }
  if (appData) {
    for (const app of appData.apps) await saveAppData(transport, app, appData.storage)
  }
  return picture
}

type Installation = Pick<
  ChannelRequest<'install-osu' | 'install-firmware' | 'repair'>,
  'task' | 'input'
>

const nextInstallation: Record<DeviceMode, (firmware: FirmwareUpdate) => Installation> = {
  system: ({ osu }) => ({ task: 'install-osu', input: { firmware: osu.name } }),
  installer: ({ final }) => ({ task: 'install-firmware', input: { firmware: final.name } }),
  bootloader: () => ({ task: 'repair', input: {} }),
}

async function installNext(
  { transport, emit, follow }: Job,
  device: DeviceInfo,
  { firmware }: FirmwareUpdateRequest,
): Promise<void> {
  const mode = getDeviceMode(device)
  const installation = nextInstallation[mode](firmware)
  let questions = 0
  const channel = runOnSecureChannel({ ...installation, device, transport })
  try {
    await follow(channel, event => {
      if (event.type === 'progress' && event.progress > 0)
        emit({ type: 'transfer', progress: event.progress })
      // The first question is whether the manager may come in.
      if (event.type === 'device-permission-requested')
        emit(++questions === 1 ? event : { type: 'firmware-shown' })
      if (event.type === 'device-permission-granted') emit(event)
    })
  } catch (error) {
    const isRefusal = isErrorNamed(error, 'UserRefusedAllowManager', 'UserRefusedOnDevice')
    throw isRefusal ? new UserRefusedFirmwareUpdate() : error
  }
  emit({ type: 'restarting', from: mode })
}
