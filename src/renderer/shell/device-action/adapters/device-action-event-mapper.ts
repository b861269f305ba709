import { concatMap, EMPTY, finalize, type Observable, of, throwError } from 'rxjs'
import { DisconnectedDeviceDuringOperation } from '#core/errors/device-errors.ts'
import type { DeviceExchangeError } from '#device/commands/command-errors.ts'
import type { DeviceActionState } from '#device/device-actions/device-action.ts'
import type { RunningJob } from '#device/kit/run-session-job.ts'

export type DeviceActionEvent = { type: 'lockedDevice' }

const lockedDevice: DeviceActionEvent = { type: 'lockedDevice' }

/** The states of a device action as the events that device-action screens know. */
export class DeviceActionEventMapper {
  private readonly action: RunningJob<DeviceActionState<unknown>>

  constructor(action: RunningJob<DeviceActionState<unknown>>) {
    this.action = action
  }

  /** Its output is not passed on. Whoever leaves the stream cancels the action. */
  map(): Observable<DeviceActionEvent> {
    return this.action.observable.pipe(
      concatMap(toEvents),
      finalize(() => this.action.cancel()),
    )
  }
}

function toEvents(state: DeviceActionState<unknown>): Observable<DeviceActionEvent> {
  switch (state.status) {
    case 'Pending':
      return state.intermediateValue.requiredUserInteraction === 'UnlockDevice'
        ? of(lockedDevice)
        : EMPTY
    case 'Completed':
      return EMPTY
    case 'Error':
      return toFailure(state.error)
    default:
      return throwError(() => new Error('Unexpected device action status'))
  }
}

function toFailure(error: DeviceExchangeError): Observable<DeviceActionEvent> {
  // The user can help it: no failure.
  if (error._tag === 'DeviceLockedError') return of(lockedDevice)
  if (error._tag !== 'WebHidSendReportError') return throwError(() => error)
  return throwError(() => new DisconnectedDeviceDuringOperation(undefined, {}, { cause: error }))
}
