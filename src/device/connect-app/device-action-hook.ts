import { useEffect, useEffectEvent, useState } from 'react'
import { type Observable, scan } from 'rxjs'
import { useValueAsObservable } from '#core/async/use-observable.ts'
import { log } from '#core/log/log.ts'
import {
  runOnSelectedDevice,
  type SelectedDevice,
  type Selection,
  type SelectionEvent,
} from './selected-device.ts'

/** What a device-action screen drives: a state to show, and the result once there is one. */
export type DeviceActionHook<Request, State, Result> = {
  useHook(device: Selection, request: Request): State
  mapResult(state: State): Result | null
}

type DeviceEventsOptions<Event, State> = {
  device: Selection
  /** Names the job in the logs. */
  name: string
  /** The job starts again when this text changes. Without one it does not run. */
  job: string | undefined
  run(device: SelectedDevice): Observable<Event>
  initial: State
  reduce(state: State, event: Event | SelectionEvent): State
}

/** The state that a job on the selected device has reached. */
export function useDeviceEvents<Event extends { type: string }, State>({
  device,
  name,
  job,
  run,
  initial,
  reduce,
}: DeviceEventsOptions<Event, State>): State & { onRetry(): void } {
  const selections = useValueAsObservable(device)
  const [state, setState] = useState(initial)
  const [attempt, setAttempt] = useState(0)

  const start = useEffectEvent(() =>
    runOnSelectedDevice(selections, run)
      .pipe(
        scan((before, event) => {
          log(`actions-${name}-event`, event.type, event)
          return reduce(before, event)
        }, initial),
      )
      .subscribe(setState),
  )
  const reset = useEffectEvent(() => setState(initial))
  // biome-ignore lint/correctness/useExhaustiveDependencies: another attempt starts the job again
  useEffect(() => {
    reset()
    if (job === undefined) return
    const running = start()
    return () => running.unsubscribe()
  }, [job, attempt])

  return { ...state, onRetry: () => setAttempt(count => count + 1) }
}
