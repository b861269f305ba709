import { useMemo, useReducer } from 'react'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { appLogger } from '#core/log/app-logger.ts'
import type { Operation } from '#core/model/operation.ts'
import { useIsShown } from './use-is-shown.ts'
import { useLateFailureToast } from './use-late-failure-toast.ts'

export type SendSigningState = {
  /** The operation that was broadcast. */
  optimisticOperation: Operation | null
  /** Of signing or, once `signed`, of broadcasting. */
  error: Error | null
  signed: boolean
}

export type SendSigningActions = {
  onOperationBroadcasted(operation: Operation): void
  onTransactionError(error: Error): void
  onSigned(): void
  /** Back to the start of signing. */
  onRetry(): void
}

const unsigned: SendSigningState = { optimisticOperation: null, error: null, signed: false }

/** What became of signing and broadcasting, for as long as the dialog is there and after. */
export function useSendSigningState(): { state: SendSigningState; actions: SendSigningActions } {
  const [state, change] = useReducer(mergeState, unsigned)
  const isShown = useIsShown()
  const showLateFailure = useLateFailureToast()

  const actions = useMemo(
    () => ({
      onOperationBroadcasted(optimisticOperation: Operation) {
        change({ optimisticOperation, error: null })
      },
      onTransactionError(error: Error) {
        if (!isRefusal(error)) appLogger.critical(error)
        if (!isShown.current) showLateFailure(error)
        change({ error })
      },
      onSigned: () => change({ signed: true }),
      onRetry: () => change(unsigned),
    }),
    [isShown, showLateFailure],
  )
  return { state, actions }
}

/** The user's own choice, and no cause for alarm. */
export const isRefusal = (error: Error) => isErrorNamed(error, 'UserRefusedOnDevice')

function mergeState(state: SendSigningState, changes: Partial<SendSigningState>): SendSigningState {
  return { ...state, ...changes }
}
