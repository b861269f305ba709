import {
  catchError,
  concat,
  defer,
  EMPTY,
  finalize,
  ignoreElements,
  map,
  Observable,
  of,
  race,
  switchMap,
  tap,
  throwError,
} from 'rxjs'
import { createEventStream } from '#core/async/event-stream.ts'
import { DisconnectedDeviceDuringOperation } from '#core/errors/device-errors.ts'
import { defineError } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import { isDisconnectError } from '../device-access/transport-errors.ts'
import type { DeviceExtractedContext } from './app-ready-state.ts'
import type { DeviceConnectionResult } from './connect-device.ts'
import type { DeviceIntent, IntentResult } from './device-intent.ts'

/** How far an intent has come. The screens of the first two phases do their work and answer. */
export type IntentPhase =
  | { phase: 'deviceConnection'; onConnected(result: DeviceConnectionResult): void }
  | {
      phase: 'deviceInitialization'
      connectionResult: DeviceConnectionResult
      onContextInitialized(context: DeviceExtractedContext): void
    }
  /** The job's first state may still have to come. Its last one stays when the job is over. */
  | { phase: 'intentExecution' | 'idle'; jobState?: unknown }
  | {
      phase: 'deviceDisconnected' | 'intentError'
      error: unknown
      device: DeviceConnectionResult['connectedDevice']
      onRetry(): void
    }
  | { phase: 'invalidOperation'; error: Error }

export type IntentTask<Intent> = {
  intent: Intent
  /** At most once. A job that throws may be tried again, so that it has not come to its end. */
  onOutcome(outcome: IntentResult<unknown>): void
}

const IntentStillRunning = defineError('IntentStillRunning')

/**
 * Runs one intent after the other and keeps the device between them. It lets the device go when the
 * next task is none, and when the subscriber leaves; a job at work is cancelled before.
 */
export function executeIntents<Intent extends DeviceIntent>(
  tasks: Observable<IntentTask<Intent> | undefined>,
): Observable<(IntentPhase & { intent: Intent }) | undefined> {
  return new Observable(subscriber => {
    const held: HeldDevice = {}
    let isAtWork = false

    function execute({ intent, onOutcome }: IntentTask<Intent>): Observable<IntentPhase> {
      const task: IntentTask<Intent> = {
        intent,
        onOutcome(outcome) {
          isAtWork = false
          onOutcome(outcome)
        },
      }
      return executeIntent(task, held).pipe(
        tap(({ phase }) => {
          if (phase !== 'intentExecution') isAtWork = beginnings.includes(phase)
        }),
      )
    }

    const allPhases = tasks.pipe(
      // Asked before the last task is left, which may end it.
      map(task => ({ task, isTooEarly: isAtWork })),
      switchMap(({ task, isTooEarly }) => {
        isAtWork = false
        if (!task) {
          release(held)
          return of(undefined)
        }
        const phases = isTooEarly ? of(refuse()) : execute(task)
        return phases.pipe(map(phase => ({ ...phase, intent: task.intent })))
      }),
    )
    const run = allPhases.subscribe({
      next: phase => subscriber.next(phase),
      error: error => subscriber.error(error),
      complete: () => subscriber.complete(),
    })
    // `finalize` would let the device go before the job is told to stop.
    return () => {
      run.unsubscribe()
      release(held)
    }
  })
}

const refuse = (): IntentPhase => ({ phase: 'invalidOperation', error: new IntentStillRunning() })

const beginnings: IntentPhase['phase'][] = ['deviceConnection', 'deviceInitialization']

type HeldDevice = { connection?: DeviceConnectionResult | undefined }

function executeIntent(task: IntentTask<DeviceIntent>, held: HeldDevice): Observable<IntentPhase> {
  return createEventStream<IntentPhase>(async ({ emit, follow }) => {
    /** Shows a phase until its screen answers. */
    const ask = <Answer = void>(
      show: (answer: (value: Answer) => void) => IntentPhase,
      onLateAnswer?: (value: Answer) => void,
    ) =>
      new Observable<Answer>(subscriber => {
        const answer = (value: Answer) => {
          if (subscriber.closed) return onLateAnswer?.(value)
          subscriber.next(value)
          subscriber.complete()
        }
        emit(show(answer))
      })

    if (held.connection && !isOpen(held.connection)) release(held)
    while (true) {
      held.connection ??= await follow(
        ask<DeviceConnectionResult>(
          onConnected => ({ phase: 'deviceConnection', onConnected }),
          // Whoever left while it was being opened would hold it for good.
          connection => release({ connection }),
        ),
      )
      const { connection } = held
      try {
        const ready = ask<DeviceExtractedContext>(onContextInitialized => ({
          phase: 'deviceInitialization',
          connectionResult: connection,
          onContextInitialized,
        }))
        const context = await follow(race(lossOf(connection), ready))
        let last: IntentPhase = { phase: 'intentExecution' }
        emit(last)
        await follow(runJob(task, connection, context), jobState => {
          last = { phase: 'intentExecution', jobState }
          emit(last)
        })
        return emit({ ...last, phase: 'idle' })
      } catch (error) {
        const isLost = isDisconnectError(error)
        if (isLost) release(held)
        await follow(
          ask(onRetry => ({
            phase: isLost ? 'deviceDisconnected' : 'intentError',
            error,
            device: connection.connectedDevice,
            onRetry: () => onRetry(),
          })),
        )
      }
    }
  })
}

function isOpen({ dmk, sessionId }: DeviceConnectionResult): boolean {
  return dmk.listConnectedDevices().some(device => device.sessionId === sessionId)
}

function release(held: HeldDevice): void {
  const { dmk, sessionId } = held.connection ?? {}
  held.connection = undefined
  if (sessionId) void dmk?.disconnect({ sessionId })
}

/** Fails when the device's session ends. */
function lossOf({ dmk, sessionId }: DeviceConnectionResult): Observable<never> {
  return concat(
    dmk.getDeviceSessionState({ sessionId }).pipe(ignoreElements()),
    throwError(() => new DisconnectedDeviceDuringOperation()),
  )
}

/** A failure counts once the job ends or is left; until then it may throw, and be tried again. */
function runJob(
  { intent, onOutcome }: IntentTask<DeviceIntent>,
  deviceConnectionResult: DeviceConnectionResult,
  deviceExtractedContext: DeviceExtractedContext,
): Observable<unknown> {
  return defer(() => {
    let outcome: IntentResult<unknown> | undefined
    let isTold = false
    function tell() {
      if (!outcome || isTold) return
      isTold = true
      onOutcome(outcome)
    }
    const states = intent.job({
      deviceConnectionResult,
      deviceExtractedContext,
      input: intent.input as never,
      onResult(result) {
        outcome ??= result
        if (outcome.type === 'success') tell()
      },
    })
    return states.pipe(
      catchError(error => {
        if (!isTold) {
          outcome = undefined
          throw error
        }
        // What was done on the device must not be done twice.
        log('device-intent', 'a job failed after its success', { error })
        return EMPTY
      }),
      tap({
        complete() {
          outcome ??= { type: 'success', result: undefined }
          tell()
        },
      }),
      finalize(tell),
    )
  })
}
