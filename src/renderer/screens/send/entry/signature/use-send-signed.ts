import { useMemo } from 'react'
import { toError } from '#core/errors/typed-error.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { BroadcastConfig, SignedOperation } from '#core/model/sign-events.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { useBroadcast } from '#core/transactions/use-broadcast.ts'
import { logBroadcastResult } from '../../../../shell/monitoring/log-broadcast-result.ts'
import { mevProtectionSelector } from '../../../../shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '../../../../shell/store/use-store.ts'
import { useSendFlowActions } from '../../flow/flow-context.tsx'
import { useSponsoredFee } from '../../sponsored/sponsored-fee.ts'

type Sending = {
  account: AccountLike
  parentAccount?: Account | null | undefined
  transaction: TransactionCommon
}

/** Sends what the device has signed. It goes on when the dialog is gone: what was sent must show up. */
export function useSendSigned({ account, parentAccount = null, transaction }: Sending) {
  const { operation } = useSendFlowActions()
  const broadcast = useBroadcast({
    ...{ account, parentAccount, transaction },
    broadcastConfig: useBroadcastConfig(),
    logger: logBroadcastResult,
  })
  return async (signedOperation: SignedOperation): Promise<void> => {
    operation.onSigned()
    try {
      operation.onOperationBroadcasted(await broadcast(signedOperation))
    } catch (thrown) {
      operation.onTransactionError(toError(thrown))
    }
  }
}

function useBroadcastConfig(): BroadcastConfig {
  const mevProtected = useAppSelector(mevProtectionSelector)
  const { isSelected: sponsored } = useSponsoredFee()
  return useMemo(
    () => ({
      mevProtected,
      sponsored,
      source: { type: 'coin-module', name: 'taliso-kova-desktop', flags: { newSendFlow: true } },
    }),
    [mevProtected, sponsored],
  )
}
