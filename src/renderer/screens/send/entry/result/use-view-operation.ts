import { findPartOf } from '#core/operations/operation-parts.ts'
import { openOperationDetails } from '#renderer/screens/history/drawer/open-operation-details.ts'
import { useSendFlowActions, useSendFlowState } from '../../flow/flow-context.tsx'

/** Leaves the flow for the details of what was sent. */
export function useViewOperation(): () => void {
  const { close } = useSendFlowActions()
  const { account, operation } = useSendFlowState().state
  return () => {
    close()
    const { optimisticOperation } = operation
    if (!account.account || !optimisticOperation) return
    openOperationDetails({
      operationId: findPartOf(optimisticOperation, account.account.id).id,
      accountId: account.account.id,
      parentId: account.parentAccount?.id,
    })
  }
}
