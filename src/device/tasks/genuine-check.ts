import { catchError, type Observable } from 'rxjs'
import { FirmwareOrAppUpdateRequired } from '#core/errors/device-errors.ts'
import { defineError, isErrorNamed } from '#core/errors/typed-error.ts'
import { reachDashboard } from '../connect-app/dashboard.ts'
import { type DeviceStepEvent, type DeviceTarget, runDeviceJob } from '../connect-app/device-job.ts'
import { getDeviceMode } from '../firmware/device-restart.ts'
import { runOnSecureChannel } from '../manager/secure-channel.ts'

export type GenuineCheckEvent = DeviceStepEvent | { type: 'genuine' }

/** Nobody could tell whether the device is genuine. The cause is the service's own error. */
export const GenuineCheckUnavailable = defineError('GenuineCheckUnavailable')
export const GenuineCheckNotConfigured = defineError('GenuineCheckNotConfigured')

/** The service proves that the device is the maker's own. Anything else fails the stream. */
export function checkGenuine(target: DeviceTarget): Observable<GenuineCheckEvent> {
  return runDeviceJob<GenuineCheckEvent>(target, async tools => {
    const device = await reachDashboard(tools)
    // Genuine or not, a device in the middle of an update is of no use yet.
    if (getDeviceMode(device) !== 'system') throw new FirmwareOrAppUpdateRequired()
    const { transport, emit, follow } = tools
    const channel = runOnSecureChannel({
      task: 'genuine-check',
      input: {},
      device,
      transport,
    }).pipe(
      catchError(error => {
        throw explain(error)
      }),
    )
    await follow(channel, event => {
      if (event.type !== 'progress' && event.type !== 'result') emit(event)
    })
    emit({ type: 'genuine' })
  })
}

/** Elsewhere, a service that is away says nothing about the device. Here its answer was all. */
function explain(cause: unknown): unknown {
  if (isErrorNamed(cause, 'ServiceNotConfigured'))
    return new GenuineCheckNotConfigured(undefined, {}, { cause })
  if (isErrorNamed(cause, 'ManagerServiceFailed'))
    return new GenuineCheckUnavailable(undefined, {}, { cause })
  return cause
}
