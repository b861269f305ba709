import type { Observable } from 'rxjs'
import { createEventStream } from '#core/async/event-stream.ts'
import { runDeviceJob } from '../connect-app/device-job.ts'
import { runOnSecureChannel } from '../manager/secure-channel.ts'
import { getDeviceInfo } from '../older-transport/os-requests.ts'
import { followRestart, getDeviceMode } from './device-restart.ts'

type Progress = { progress: number }

/** Brings a device back that hangs in its bootloader. Completes at once when it does not. */
export function repairDevice(deviceId: string, version?: string | null): Observable<Progress> {
  return createEventStream<Progress>(async tools => {
    const last = await tools.follow(flashBootloader(deviceId, version), tools.emit)
    if (last) await followRestart({ follow: tools.follow, emit: () => {} }, 'bootloader')
  })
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
