import { lastValueFrom } from 'rxjs'
import { DeviceExchangeError } from '../commands/command-errors.ts'
import type { RunningJob } from '../kit/run-session-job.ts'
import { type DeviceActionState, DeviceActionStatus } from './device-action.ts'
import { type ErrorsByStatus, toWalletError } from './wallet-error.ts'

/** For callers that only wait for the end: the output, or the failure as the wallet's own error. */
export async function actionOutput<Output>(
  { observable }: Pick<RunningJob<DeviceActionState<Output>>, 'observable'>,
  errorsOfApp?: ErrorsByStatus,
): Promise<Output> {
  try {
    const last = await lastValueFrom(observable)
    if (last.status === DeviceActionStatus.Completed) return last.output
    throw last.status === DeviceActionStatus.Error
      ? last.error
      : new DeviceExchangeError({ tag: 'DeviceActionStoppedError' })
  } catch (error) {
    throw toWalletError(error, errorsOfApp)
  }
}
