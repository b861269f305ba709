import { type Observable, retry, throwError, timer } from 'rxjs'
import { CantOpenDevice } from '#core/errors/device-errors.ts'
import { isErrorNamed, type TypedErrorClass } from '#core/errors/typed-error.ts'
import type { DeviceTarget } from '../connect-app/device-job.ts'
import {
  runOnSelectedDevice,
  type Selection,
  type SelectionEvent,
} from '../connect-app/selected-device.ts'

export type DeviceTask<Request, Event> = (
  input: DeviceTarget & { request: Request },
) => Observable<Event>

export type ConnectionConfiguration = {
  /** Milliseconds for which a device that cannot be reached is tried again. */
  connectionTimeout: number
}
const defaultConnection: ConnectionConfiguration = { connectionTimeout: 20_000 }
const RETRY_INTERVAL = 1000

type TaskRun<Request, Event> = {
  /** Tells the selected device at once and again at every change. */
  deviceSubject: Observable<Selection>
  task: DeviceTask<Request, Event>
  request: Request
  /** Failures after which the task starts again, for as long as the connection may take. */
  retryableWithDelayDisconnectedErrors?: TypedErrorClass<never>[]
}

/** Waits for a device and gives the task's events. The stream itself does not fail. */
export function runDeviceTask<Request, Event>(
  { deviceSubject, task, request, retryableWithDelayDisconnectedErrors }: TaskRun<Request, Event>,
  { connectionTimeout } = defaultConnection,
): Observable<Event | SelectionEvent> {
  const retryable = (retryableWithDelayDisconnectedErrors ?? [CantOpenDevice]).map(
    ({ name }) => name,
  )
  return runOnSelectedDevice(deviceSubject, ({ deviceId, deviceName }) => {
    const end = Date.now() + connectionTimeout
    return task({ deviceId, deviceName, request }).pipe(
      retry({
        delay: error =>
          isErrorNamed(error, ...retryable) && Date.now() < end
            ? timer(RETRY_INTERVAL)
            : throwError(() => error),
      }),
    )
  })
}

/** What screens of simple tasks show of a failure. */
export type SharedTaskState = {
  lockedDevice: boolean
  error: { type: 'SharedError'; name: string; message: string; retrying: boolean } | null
}

/** Nothing for events that are no failure. */
export function mapSharedDeviceTaskError(
  event: { type: string } | Extract<SelectionEvent, { type: 'error' }>,
): SharedTaskState | undefined {
  if (!('error' in event)) return undefined
  const { error, retrying } = event
  return {
    lockedDevice: isErrorNamed(error, 'LockedDeviceError', 'UnresponsiveDeviceError'),
    error: { type: 'SharedError', name: error.name, message: error.message, retrying },
  }
}
