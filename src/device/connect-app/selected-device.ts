import {
  catchError,
  concat,
  distinctUntilChanged,
  EMPTY,
  map,
  type Observable,
  of,
  switchMap,
  timer,
} from 'rxjs'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { toError } from '#core/errors/typed-error.ts'
import { toWalletError } from '../device-actions/wallet-error.ts'
import { RECONNECTION_WINDOW } from '../kit/device-link.ts'

/** The device that the user works with, as screens know it. */
export type SelectedDevice = {
  /** Changes when the device restarts; empty for whichever device is there. */
  deviceId: string
  deviceName?: string
  modelId: DeviceModelId
  wired: boolean
}

export type Selection = SelectedDevice | null | undefined

export type SelectionEvent =
  | { type: 'deviceChange'; device: SelectedDevice | null }
  | { type: 'error'; error: Error; retrying: boolean }

/** Runs a job on the selected device, and again on the next one. A failure is its last event. */
export function runOnSelectedDevice<Event>(
  selections: Observable<Selection>,
  run: (device: SelectedDevice) => Observable<Event>,
): Observable<Event | SelectionEvent> {
  return ignoreRestarts(selections).pipe(
    switchMap(device =>
      concat(
        of({ type: 'deviceChange' as const, device }),
        device ? run(device).pipe(catchError(toErrorEvent)) : EMPTY,
      ),
    ),
  )
}

function toErrorEvent(thrown: unknown): Observable<SelectionEvent> {
  return of({ type: 'error', error: toError(toWalletError(thrown)), retrying: false })
}

/** A device that opens or closes an app goes away for a moment; a session outlives that too. */
function ignoreRestarts(selections: Observable<Selection>): Observable<SelectedDevice | null> {
  return selections.pipe(
    switchMap((device, index) => {
      if (device || index === 0) return of(device ?? null)
      return timer(RECONNECTION_WINDOW).pipe(map(() => null))
    }),
    distinctUntilChanged((before, now) => before?.modelId === now?.modelId),
  )
}
