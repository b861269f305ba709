import type { SignedOperation, SignOperationEvent } from '#core/model/sign-events.ts'

export type TransactionSignState = {
  signedOperation: SignedOperation | null
  transactionSignError: Error | null
  /** The device shows the transaction and waits for its user. */
  deviceSignatureRequested: boolean
  /** How much of the transaction the device has got, from 0 to 1. */
  deviceStreamingProgress: number | null
  /** The device asks whether transactions may be checked by a service before they are signed. */
  transactionChecksOptInTriggered: boolean
  /** Null until the user chooses. */
  transactionChecksOptIn: boolean | null
}

export type TransactionSignEvent = SignOperationEvent | { type: 'error'; error: Error }

export const initialSignState: TransactionSignState = {
  signedOperation: null,
  transactionSignError: null,
  deviceSignatureRequested: false,
  deviceStreamingProgress: null,
  transactionChecksOptInTriggered: false,
  transactionChecksOptIn: null,
}

type Changes = {
  [Type in TransactionSignEvent['type']]: (
    event: Extract<TransactionSignEvent, { type: Type }>,
  ) => Partial<TransactionSignState>
}

const changes: Changes = {
  'device-streaming': ({ progress }) => ({ deviceStreamingProgress: progress }),
  'device-signature-requested': () => ({ deviceSignatureRequested: true }),
  'device-signature-granted': () => ({ deviceSignatureRequested: false }),
  signed: ({ signedOperation }) => ({ signedOperation }),
  'transaction-checks-opt-in-triggered': () => ({ transactionChecksOptInTriggered: true }),
  'transaction-checks-opt-in': () => ({ transactionChecksOptIn: true }),
  'transaction-checks-opt-out': () => ({ transactionChecksOptIn: false }),
  error: ({ error }) => ({ ...initialSignState, transactionSignError: error }),
}

/** Coin modules may send events of their own, which change nothing here. */
export function transactionSignReducer(
  state: TransactionSignState,
  event: TransactionSignEvent,
): TransactionSignState {
  const change = changes[event.type] as ((event: TransactionSignEvent) => object) | undefined
  return change ? { ...state, ...change(event) } : state
}
