import {
  defer,
  finalize,
  type MonoTypeOperatorFunction,
  type Observable,
  of,
  tap,
  throwError,
} from 'rxjs'
import { isDisconnectError } from '#device/device-access/transport-errors.ts'

export class ContactDeviceIntentCancelledError extends Error {
  override readonly name = 'ContactDeviceIntentCancelledError'
  constructor() {
    super('The Contacts device intent was cancelled')
  }
}

export class ContactDeviceIntentMissingResultError extends Error {
  override readonly name = 'ContactDeviceIntentMissingResultError'
  constructor() {
    super('The Contacts device intent completed without a result')
  }
}

export type ContactsIntentFailureType =
  | 'app-version-too-low'
  | 'invalid-input'
  | 'device-rejected'
  /** Another device made the contact's proofs. */
  | 'existing-group-verification-failed'
  | 'unsupported-operation'
  | 'failed'
export type ContactsIntentFailure = { type: ContactsIntentFailureType; error: Error }

const typesByTag: Partial<Record<string, ContactsIntentFailureType>> = {
  ContactsVersionRequirementError: 'app-version-too-low',
  ContactsValidationError: 'invalid-input',
  ActionRefusedError: 'device-rejected',
}
const typesByStatus: Partial<Record<string, ContactsIntentFailureType>> = {
  '6a80': 'device-rejected',
  '6982': 'existing-group-verification-failed',
  '6984': 'unsupported-operation',
}

/** What a failure of the address-book signer means for its screen. */
export function classifyContactsIntentError(failure: unknown): ContactsIntentFailure {
  const { _tag, errorCode } = toFields(failure)
  const type =
    _tag === 'ContactsCommandError'
      ? typesByStatus[String(errorCode).toLowerCase()]
      : typesByTag[String(_tag)]
  return { type: type ?? 'failed', error: toIntentError(failure) }
}

/** The kit's failures are plain records. */
export function toIntentError(failure: unknown): Error {
  if (failure instanceof Error) return failure
  const { message, originalError, _tag } = toFields(failure)
  if (typeof message === 'string') return new Error(message)
  if (originalError instanceof Error) return originalError
  return new Error(typeof _tag === 'string' ? _tag : 'Contacts device intent failed')
}

function toFields(failure: unknown): Record<string, unknown> {
  return typeof failure === 'object' && failure !== null ? { ...failure } : {}
}

/** Whoever runs the intent deals with a lost device. */
export function rethrowIfDisconnect(error: unknown): void {
  if (isDisconnectError(error)) throw error
}

export function catchContactsIntentError(
  failure: unknown,
  report: (error: Error) => void,
): Observable<{ type: 'failed'; error: Error }> {
  const error = toIntentError(failure)
  report(error)
  return isDisconnectError(failure) ? throwError(() => failure) : of({ type: 'failed', error })
}

export type IntentOutcome<Result> =
  { type: 'success'; result: Result } | { type: 'failure'; error: Error }

/** A job tells its end once, also when it is left before. */
export function createIntentReporter<Result>(onReport: (outcome: IntentOutcome<Result>) => void) {
  let isTold = false
  function report(outcome: IntentOutcome<Result>): void {
    if (isTold) return
    isTold = true
    onReport(outcome)
  }

  function cancelOnUnsubscribe<State>(): MonoTypeOperatorFunction<State> {
    return states =>
      defer(() => {
        let isOver = false
        const end = () => {
          isOver = true
        }
        return states.pipe(
          tap({ complete: end, error: end }),
          finalize(() => {
            if (isOver) return
            report({ type: 'failure', error: new ContactDeviceIntentCancelledError() })
          }),
        )
      })
  }

  return { report, cancelOnUnsubscribe }
}
