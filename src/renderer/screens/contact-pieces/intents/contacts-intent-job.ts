import { catchError, finalize, NEVER, Observable } from 'rxjs'
import { createEventStream } from '#core/async/event-stream.ts'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import {
  type DeviceActionState,
  DeviceActionStatus,
  UserInteractionRequired,
} from '#device/device-actions/device-action.ts'
import type { IntentJob } from '#device/intents/device-intent.ts'
import type { RunningJob } from '#device/kit/run-session-job.ts'
import {
  type AddressBookSigner,
  createAddressBookSigner,
} from '#device/signer-kit-address-book/address-book-signer.ts'
import {
  type ContactsIntentFailure,
  catchContactsIntentError,
  classifyContactsIntentError,
  createIntentReporter,
  rethrowIfDisconnect,
  toIntentError,
} from '#packages/contacts/platform-contacts/intent-errors.ts'

export type ContactsIntentJobState =
  | { type: 'pending' | 'completed' }
  /** One of several questions is answered. */
  | { type: 'partial-result' }
  | { type: 'awaiting-device-confirmation'; deviceModelId: DeviceModelId; deviceName: string }
  | (ContactsIntentFailure & { retry?(): void })

type Tools = {
  signer: AddressBookSigner
  /** Shows what the device waits for, and gives its answer. */
  ask<Output>(running: RunningJob<DeviceActionState<Output>>): Promise<Output>
  emit(state: ContactsIntentJobState): void
}

/**
 * A job for the device's address book. `prepare` reads the input, and throws when it cannot be sent;
 * the work that it gives starts again when the user refused and wants to retry.
 */
export function createContactsJob<Input, Result>(
  name: string,
  prepare: (input: Input) => (tools: Tools) => Promise<Result>,
): IntentJob<Input, ContactsIntentJobState, Result> {
  return ({ deviceConnectionResult, deviceExtractedContext, input, onResult }) => {
    const { connectedDevice, compatDeviceName: deviceName, ...session } = deviceConnectionResult
    const { report, cancelOnUnsubscribe } = createIntentReporter<Result>(onResult)
    const fail = (error: Error) => report({ type: 'failure', error })

    const states = createEventStream<ContactsIntentJobState>(async ({ emit, follow }) => {
      async function ask<Output>({
        observable,
        cancel,
      }: RunningJob<DeviceActionState<Output>>): Promise<Output> {
        const last = await follow(observable.pipe(finalize(cancel)), state => {
          if (state.status !== DeviceActionStatus.Pending) return
          const { requiredUserInteraction } = state.intermediateValue
          emit(
            requiredUserInteraction === UserInteractionRequired.RegisterWallet
              ? {
                  type: 'awaiting-device-confirmation',
                  deviceModelId: connectedDevice.modelId,
                  deviceName,
                }
              : { type: 'pending' },
          )
        })
        if (last.status === DeviceActionStatus.Completed) return last.output
        throw last.status === DeviceActionStatus.Error
          ? last.error
          : new Error(`${name} was stopped`)
      }

      let work: ReturnType<typeof prepare>
      try {
        work = prepare(input)
      } catch (thrown) {
        const error = toIntentError(thrown)
        emit({ type: 'invalid-input', error })
        return fail(error)
      }
      const signer = createAddressBookSigner(session, deviceExtractedContext.currentAppName)
      while (true) {
        emit({ type: 'pending' })
        try {
          const result = await work({ signer, ask, emit })
          emit({ type: 'completed' })
          return report({ type: 'success', result })
        } catch (thrown) {
          rethrowIfDisconnect(thrown)
          const failure = classifyContactsIntentError(thrown)
          if (failure.type === 'device-rejected') {
            await follow(untilRetry(retry => emit({ ...failure, retry })))
            continue
          }
          emit(failure)
          // The user can only leave, and then it counts as cancelled.
          if (failure.type === 'existing-group-verification-failed') await follow(NEVER)
          return fail(failure.error)
        }
      }
    })
    return states.pipe(
      cancelOnUnsubscribe(),
      catchError(error => catchContactsIntentError(error, fail)),
    )
  }
}

const untilRetry = (offer: (retry: () => void) => void) =>
  new Observable<never>(subscriber => offer(() => subscriber.complete()))
