import {
  asyncScheduler,
  filter,
  map,
  type Observable,
  retry,
  throttleTime,
  throwError,
  timer,
} from 'rxjs'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { type ChannelRequest, runOnSecureChannel } from './secure-channel.ts'

const MAX_RETRIES = 5
const RETRY_MILLISECONDS = 500
const PROGRESS_MILLISECONDS = 100

/** Failures that another try cannot mend, because the user or the catalogue decides. */
const finalErrors = [
  'LockedDeviceError',
  'UnresponsiveDeviceError',
  'ManagerAppDependencyMissing',
  'ManagerNotEnoughSpace',
  'NoSuchAppOnProvider',
  'UserRefusedAllowManager',
]

type Place = Pick<ChannelRequest<'install-app'>, 'transport' | 'device'>

/** Emits the progress, 0 to 1, and completes when the app is on the device. */
export function installAppStep(place: Place, app: string): Observable<number> {
  return runOnSecureChannel({ ...place, task: 'install-app', input: { app } }).pipe(
    retry({
      count: MAX_RETRIES,
      delay: error =>
        isErrorNamed(error, ...finalErrors) ? throwError(() => error) : timer(RETRY_MILLISECONDS),
    }),
    filter(event => event.type === 'progress'),
    map(({ progress }) => progress),
    throttleTime(PROGRESS_MILLISECONDS, asyncScheduler, { leading: true, trailing: true }),
  )
}

export function uninstallAppStep(place: Place, app: string): Observable<number> {
  return runOnSecureChannel({ ...place, task: 'uninstall-app', input: { app } }).pipe(
    filter(event => event.type === 'progress'),
    map(({ progress }) => progress),
  )
}
