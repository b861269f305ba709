import { type Observable, takeWhile } from 'rxjs'
import { createEventStream } from '#core/async/event-stream.ts'
import { type DeviceStepEvent, runDeviceJob } from '../connect-app/device-job.ts'
import { getDeviceInfo } from '../device-access/os-requests.ts'
import { runOnSecureChannel } from '../manager/secure-channel.ts'
import { followRestart, getDeviceMode } from './device-restart.ts'

type Progress = { progress: number }

/** Brings a device back that hangs in its bootloader. Completes at once when it does not. */
export function repairDevice(deviceId: string, version?: string | null): Observable<Progress> {
  return createEventStream<Progress>(async tools => {
    const last = await tools.follow(flashBootloader(deviceId, version), tools.emit)
    if (last) await tools.follow(leaveBootloader())
  })
}

/** A device that asks for its PIN is there, too: the bootloader has no lock. */
function leaveBootloader(): Observable<DeviceStepEvent> {
  return createEventStream<DeviceStepEvent>(async tools => {
    await followRestart(tools, 'bootloader')
  }).pipe(takeWhile(({ type }) => type !== 'lockedDevice'))
}

function flashBootloader(deviceId: string, version?: string | null): Observable<Progress> {
  return runDeviceJob({ deviceId }, async ({ transport, emit, follow }) => {
    const device = await getDeviceInfo(transport)
    if (getDeviceMode(device) !== 'bootloader') return
    emit({ progress: 0 })
    await follow(
      runOnSecureChannel({
        task: 'repair',
        input: { version: version ?? undefined },
        device,
        transport,
      }),
      event => event.type === 'progress' && emit({ progress: event.progress }),
    )
  })
}
