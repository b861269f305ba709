import { toError } from '#core/errors/typed-error.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { SignedOperation } from '#core/model/sign-events.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { useBroadcast } from '#core/transactions/use-broadcast.ts'
import { logBroadcastResult } from '#renderer/shell/monitoring/log-broadcast-result.ts'
import { mevProtectionSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { SendSigningActions } from './use-send-signing-state.ts'

type Payment = {
  account: AccountLike
  parentAccount?: Account | null | undefined
  transaction: TransactionCommon
  isInNewFlow: boolean
  /** Somebody else pays the fee. */
  sponsored?: boolean
}

/** Sends what the device has signed. It goes on when the dialog is gone: what was sent must show up. */
export function useSendSigned(
  { account, parentAccount = null, transaction, isInNewFlow, sponsored }: Payment,
  outcome: Omit<SendSigningActions, 'onRetry'>,
): (signedOperation: SignedOperation) => Promise<void> {
  const mevProtected = useAppSelector(mevProtectionSelector)
  const broadcast = useBroadcast({
    account,
    parentAccount,
    transaction,
    broadcastConfig: {
      mevProtected,
      sponsored,
      source: {
        type: 'coin-module',
        name: 'taliso-kova-desktop',
        flags: { newSendFlow: isInNewFlow },
      },
    },
    logger: logBroadcastResult,
  })
  return async signedOperation => {
    outcome.onSigned()
    await broadcast(signedOperation).then(outcome.onOperationBroadcasted, thrown =>
      outcome.onTransactionError(toError(thrown)),
    )
  }
}
