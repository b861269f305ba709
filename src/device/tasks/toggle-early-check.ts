import { catchError, type Observable, of, scan } from 'rxjs'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { toError } from '#core/errors/typed-error.ts'
import { dashboardInstructions } from '../commands/os-instructions.ts'
import { type DeviceTarget, runDeviceJob } from '../connect-app/device-job.ts'
import { requestSystem } from '../connect-app/system-request.ts'
import { mapSharedDeviceTaskError, type SharedTaskState } from './run-device-task.ts'

/** Before its set-up a device can be checked by the wallet: it waits meanwhile. */
export type EarlyCheckToggle = 'enter' | 'exit'

export type EarlyCheckToggleState = {
  toggleStatus: 'none' | 'success' | 'failure'
  lockedDevice: boolean
  error: SharedTaskState['error'] | { type: 'ToggleOnboardingEarlyCheckError'; name: string }
}

type ToggleEvent =
  | { type: 'success' }
  /** The device cannot do it now. */
  | { type: 'taskError'; name: string }
  | { type: 'error'; error: Error; retrying: boolean }

const initial: EarlyCheckToggleState = { toggleStatus: 'none', lockedDevice: false, error: null }

/** The stream itself does not fail. */
export function toggleOnboardingEarlyCheckAction({
  toggleType,
  ...target
}: DeviceTarget & { toggleType: EarlyCheckToggle }): Observable<EarlyCheckToggleState> {
  return runDeviceJob<ToggleEvent>(target, async ({ transport, emit }) => {
    const instruction = { ...dashboardInstructions.toggleEarlyCheck, p2: toggleValues[toggleType] }
    const refusals = Object.keys(refusalNames).map(Number)
    const { status } = await requestSystem(transport, instruction, undefined, refusals)
    const name = refusalNames[status]
    emit(name ? { type: 'taskError', name } : { type: 'success' })
  }).pipe(
    catchError(thrown =>
      of<ToggleEvent>({ type: 'error', error: toError(thrown), retrying: false }),
    ),
    scan(reduce, initial),
  )
}

/** Not verified against real devices. */
const toggleValues: Record<EarlyCheckToggle, number> = { enter: 0, exit: 1 }

const refusalNames: Record<number, string> = {
  [StatusCodes.SECURITY_STATUS_NOT_SATISFIED]: 'DeviceNotOnWelcomeStep',
  [StatusCodes.INCORRECT_LENGTH]: 'EarlyCheckUnknownToFirmware',
}

function reduce(state: EarlyCheckToggleState, event: ToggleEvent): EarlyCheckToggleState {
  if (event.type === 'success') return { ...state, toggleStatus: 'success', error: null }
  if (event.type === 'taskError') {
    const error = { type: 'ToggleOnboardingEarlyCheckError', name: event.name } as const
    return { ...initial, toggleStatus: 'failure', error }
  }
  return { ...state, ...mapSharedDeviceTaskError(event), toggleStatus: 'failure' }
}
