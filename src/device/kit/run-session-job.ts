import { type Observable, ReplaySubject } from 'rxjs'
import { JobQueue } from '#core/async/job-queue.ts'
import type { CommandResult } from '../commands/command.ts'
import { DeviceExchangeError } from '../commands/command-errors.ts'
import type { LoggerFactory } from './logger.ts'
import type { DeviceSessionAccess, SessionJob } from './session-access.ts'

export type RunningJob<State> = {
  /** Ends with the job's last state, which late subscribers still get. */
  observable: Observable<State>
  /**
   * Ends the job at once. A question that the device already shows stays there until the user
   * answers it, and the next intent waits for that.
   */
  cancel(): void
}

/** Waits for the job's turn among the intents, then lends it the device until it is over. */
export function runSessionJob<State>(
  job: SessionJob<State>,
  intents: JobQueue,
  access: DeviceSessionAccess,
  createLogger: LoggerFactory,
): RunningJob<State> {
  const states = new ReplaySubject<State>(1)
  const cancellation = new AbortController()
  const { signal } = cancellation
  const cancelled = new Promise<void>(resolve => {
    signal.addEventListener('abort', () => resolve())
  })
  void intents.run(async () => {
    if (signal.aborted) return
    const { device, takeBack } = lend(access)
    const done = job
      .run({ device, createLogger, signal }, state => states.next(state))
      .then(
        () => states.complete(),
        error => states.error(error),
      )
    await Promise.race([done, cancelled])
    await takeBack()
  })
  return {
    observable: states.asObservable(),
    cancel: () => {
      states.next(job.stopped)
      states.complete()
      cancellation.abort()
    },
  }
}

/** `takeBack` resolves when the exchange that may still run is answered. */
function lend(access: DeviceSessionAccess) {
  const exchanges = new JobQueue()
  let isLent = true
  const inTurn = <Data>(exchange: () => Promise<CommandResult<Data>>) =>
    exchanges.run(async () => (isLent ? exchange() : { error: new JobOverError() }))
  const device: DeviceSessionAccess = {
    ...access,
    sendCommand: command => inTurn(() => access.sendCommand(command)),
    sendApdu: apdu => inTurn(() => access.sendApdu(apdu)),
  }
  const takeBack = () => {
    isLent = false
    return exchanges.run(async () => {})
  }
  return { device, takeBack }
}

/** What a job gets that goes on after its end. */
class JobOverError extends DeviceExchangeError {
  constructor() {
    super({ tag: 'DeviceActionStoppedError', message: 'The job no longer has the device' })
  }
}
