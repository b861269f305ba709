import {
  asyncScheduler,
  filter,
  map,
  type Observable,
  of,
  retry,
  switchMap,
  tap,
  throttleTime,
  throwError,
  timer,
} from 'rxjs'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { type ChannelEvent, type ChannelRequest, runOnSecureChannel } from './secure-channel.ts'

const MAX_RETRIES = 5
const RETRY_MILLISECONDS = 500
const PROGRESS_MILLISECONDS = 100
/** A device that has let the manager in already answers sooner. */
const QUESTION_MILLISECONDS = 500

/** Failures that another try cannot mend, because the user or the catalogue decides. */
const finalErrors = [
  'LockedDeviceError',
  'UnresponsiveDeviceError',
  'ManagerAppDependencyMissing',
  'ManagerNotEnoughSpace',
  'NoSuchAppOnProvider',
  'UserRefusedAllowManager',
]

export type InstallPlace = Pick<ChannelRequest<'install-app'>, 'transport' | 'device'> & {
  /** The device waits for its user to let the manager in, as after each time it was unplugged. */
  onAllowRequested?: (() => void) | undefined
}

/** Emits the progress, 0 to 1, and completes when the app is on the device. */
export function installAppStep(place: InstallPlace, app: string): Observable<number> {
  return runOnSecureChannel({ ...place, task: 'install-app', input: { app } }).pipe(
    retry({
      count: MAX_RETRIES,
      delay: error =>
        isErrorNamed(error, ...finalErrors) || error.isSilent
          ? throwError(() => error)
          : timer(RETRY_MILLISECONDS),
    }),
    toProgress(place),
    throttleTime(PROGRESS_MILLISECONDS, asyncScheduler, { leading: true, trailing: true }),
  )
}

export function uninstallAppStep(place: InstallPlace, app: string): Observable<number> {
  return runOnSecureChannel({ ...place, task: 'uninstall-app', input: { app } }).pipe(
    toProgress(place),
  )
}

const toProgress =
  ({ onAllowRequested }: InstallPlace) =>
  (events: Observable<ChannelEvent<'install-app' | 'uninstall-app'>>): Observable<number> =>
    events.pipe(
      switchMap(event =>
        event.type === 'device-permission-requested'
          ? timer(QUESTION_MILLISECONDS).pipe(map(() => event))
          : of(event),
      ),
      tap(({ type }) => type === 'device-permission-requested' && onAllowRequested?.()),
      filter(event => event.type === 'progress'),
      map(({ progress }) => progress),
    )
