import { useMemo, useReducer } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { addPendingOperation } from '#core/accounts/pending-operations.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { appLogger } from '#core/log/app-logger.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { updateAccountWithUpdater } from '../../../../shell/store/accounts/accounts.slice.ts'
import { useAppDispatch } from '../../../../shell/store/use-store.ts'
import type { SendFlowStatus, SendSigningActions, SendSigningState } from '../flow-types.ts'

const unsigned: SendSigningState = { optimisticOperation: null, error: null, signed: false }

/** What became of signing and broadcasting. */
export function useSendSigningState(
  account: AccountLike | null | undefined,
  parentAccount?: Account | null,
): { state: SendSigningState; actions: SendSigningActions } {
  const dispatch = useAppDispatch()
  const [state, change] = useReducer(mergeState, unsigned)
  const accountId = account && getMainAccount(account, parentAccount).id

  const actions = useMemo(
    () => ({
      onOperationBroadcasted(optimisticOperation: Operation) {
        if (!accountId) return
        dispatch(
          updateAccountWithUpdater(accountId, latest =>
            addPendingOperation(latest, optimisticOperation),
          ),
        )
        change({ optimisticOperation, error: null })
      },
      onTransactionError(error: Error) {
        if (!isRefusal(error)) appLogger.critical(error)
        change({ error })
      },
      onSigned: () => change({ signed: true }),
      onRetry: () => change(unsigned),
    }),
    [dispatch, accountId],
  )
  return { state, actions }
}

export function getFlowStatus({ optimisticOperation, error }: SendSigningState): SendFlowStatus {
  if (optimisticOperation) return 'success'
  if (!error) return 'idle'
  return isRefusal(error) ? 'failure' : 'error'
}

const isRefusal = (error: Error) => isErrorNamed(error, 'UserRefusedOnDevice')

function mergeState(state: SendSigningState, changes: Partial<SendSigningState>): SendSigningState {
  return { ...state, ...changes }
}
