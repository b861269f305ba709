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
      // A token's transfer is part of the operation that paid its fee.
      operationId: (optimisticOperation.subOperations?.[0] ?? optimisticOperation).id,
      accountId: account.account.id,
      parentId: account.parentAccount?.id,
    })
  }
}
