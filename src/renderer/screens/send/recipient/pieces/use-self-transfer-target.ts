import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import type { SelfTransferTarget } from '#renderer/shell/families/family-ui-module.ts'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'
import { useSendFlowState } from '../../flow/flow-context.tsx'

/** Where the flow's account can move its own coins, if its family knows such a place. */
export function useSelfTransferTarget(): SelfTransferTarget | undefined {
  const { account, parentAccount } = useSendFlowState().state.account
  const { transaction } = useSendFlowState().state.transaction
  const family = account ? getFamilyOfAccount(account, parentAccount) : undefined
  const pieces = getFamilyUiModule(family)
  if (!account || !transaction) return undefined
  return pieces?.getSelfTransferTarget?.({ account, parentAccount, transaction })
}
