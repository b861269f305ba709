import {
  useSendFlowActions,
  useSendFlowNavigation,
  useSendFlowState,
} from '../../flow/flow-context.tsx'
import { CustomFeesScreen } from './custom-fees-screen.tsx'

/** The screen of `CUSTOM_FEES`. It ends where it was opened. */
export function CustomFeesStep() {
  const { state } = useSendFlowState()
  const { account, parentAccount } = state.account
  const { transaction, status } = state.transaction
  const { transaction: transactionActions } = useSendFlowActions()
  const { navigation } = useSendFlowNavigation()
  return (
    account &&
    transaction && (
      <CustomFeesScreen
        account={account}
        parentAccount={parentAccount}
        transaction={transaction}
        status={status}
        transactionActions={transactionActions}
        onConfirm={navigation.goToNextStep}
      />
    )
  )
}
