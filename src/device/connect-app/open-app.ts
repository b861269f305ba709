import { catchError, EMPTY, Observable } from 'rxjs'
import { DeviceNotOnboarded } from '#core/errors/device-errors.ts'
import { defineError } from '#core/errors/typed-error.ts'
import { type AppAndVersion, getAppAndVersionCommand } from '../commands/app-and-version.ts'
import { actionOutput } from '../device-actions/action-output.ts'
import type { DeviceActionState } from '../device-actions/device-action.ts'
import { inAppCommandAction } from '../device-actions/in-app-actions.ts'
import type { DeviceStepTools } from './device-job.ts'

export const AppNotInstalled = defineError<{ appNames: string[] }>('AppNotInstalled')

const refusals = {
  '6807': AppNotInstalled,
  '6d06': DeviceNotOnboarded,
  '6d07': DeviceNotOnboarded,
}

/** Also leaves an app for another one, or for the dashboard under the system's name. */
export async function openApp(
  { transport: { dmk, sessionId }, emit, follow }: DeviceStepTools,
  appName: string,
): Promise<AppAndVersion> {
  const action = dmk.executeDeviceAction({
    sessionId,
    deviceAction: inAppCommandAction({
      command: getAppAndVersionCommand,
      appName,
      requiredUserInteraction: 'None',
    }),
  })
  const states = new Observable<DeviceActionState<AppAndVersion>>(subscriber => {
    subscriber.add(action.cancel)
    action.observable.subscribe(subscriber)
  })
  // The action's own failure is thrown below, as an error that screens know.
  await follow(states.pipe(catchError(() => EMPTY)), state => {
    if (state.status !== 'Pending') return
    const { requiredUserInteraction } = state.intermediateValue
    if (requiredUserInteraction === 'UnlockDevice') emit({ type: 'lockedDevice' })
    if (requiredUserInteraction === 'ConfirmOpenApp') emit({ type: 'ask-open-app', appName })
  })
  return actionOutput(action, refusals)
}
