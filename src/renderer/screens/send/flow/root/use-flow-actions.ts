import { useEffect, useMemo, useRef } from 'react'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import type { BridgeTransaction } from '#core/transactions/use-bridge-transaction.ts'
import type { SendSigningActions } from '#renderer/screens/flow-frame/signing/use-send-signing-state.ts'
import { getSendFlowDescriptor } from '../currency/send-flow-descriptor.ts'
import type { SendFlowActions, SendFlowInitParams, SendRecipient } from '../flow-types.ts'
import type { FlowEvent } from './flow-progress.ts'
import { withRecipient } from './recipient-of-transaction.ts'
import { findFirstStep, proposeRecipient, startTransaction } from './start-flow.ts'

type Parts = {
  initParams: SendFlowInitParams
  draft: BridgeTransaction<TransactionCommon, TransactionStatus>
  operation: SendSigningActions
  advance(event: FlowEvent): void
  onClose(): void
}

export function useFlowActions({
  initParams,
  draft,
  operation,
  advance,
  onClose,
}: Parts): SendFlowActions {
  const { setAccount, setTransaction, updateTransaction, renew } = draft
  const bridge = useAccountBridge(draft.account, draft.parentAccount)
  const latest = useRef({ initParams, onClose })
  useEffect(() => {
    latest.current = { initParams, onClose }
  })

  return useMemo(() => {
    function setRecipient(recipient: SendRecipient | null) {
      advance({ type: 'recipient', recipient })
      if (bridge) updateTransaction(transaction => withRecipient(bridge, transaction, recipient))
    }

    async function setAccountAndNavigate(account: AccountLike, parentAccount?: Account | null) {
      const ownBridge = await getAccountBridge(account, parentAccount)
      // An address and an amount that were meant for another account may be wrong for this one.
      const { source, ...proposal } = latest.current.initParams
      const params = { ...(!bridge && proposal), source, account, parentAccount }
      const descriptor = getSendFlowDescriptor(getAccountCurrency(account))
      setAccount(account, parentAccount)
      setTransaction(startTransaction(ownBridge, account, params))
      operation.onRetry()
      const recipient = proposeRecipient(params)
      advance({ type: 'started', step: findFirstStep(params, descriptor), recipient })
    }

    return {
      transaction: { setRecipient, updateTransaction },
      operation: {
        ...operation,
        onRetry() {
          renew()
          operation.onRetry()
        },
      },
      close: () => latest.current.onClose(),
      setAccountAndNavigate,
      setIsRecipientAddressComplete: isComplete => advance({ type: 'address', isComplete }),
      resetRecipient: () => setRecipient(null),
      setRecipientSearch: changes => advance({ type: 'search', changes }),
      setAmountEntry: changes => advance({ type: 'amount', changes }),
    }
  }, [bridge, setAccount, setTransaction, updateTransaction, renew, operation, advance])
}
