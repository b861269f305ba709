import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'
import { useSendFlowState } from '../../flow/flow-context.tsx'

/** What only this family has to say about the transaction, such as how long it takes to sign. */
export function FamilyFooterRow() {
  const { state } = useSendFlowState()
  const { account, parentAccount } = state.account
  const { transaction } = state.transaction
  const family = account ? getFamilyOfAccount(account, parentAccount) : undefined
  const Row = getFamilyUiModule(family)?.SendAmountFooterRow
  return Row && account && transaction ? (
    <Row account={account} parentAccount={parentAccount ?? null} transaction={transaction} />
  ) : null
}
