import { useSendFlowState } from '../../flow/flow-context.tsx'
import { AmountStepView } from './amount-step-view.tsx'
import { type Sending, useAmountStep } from './use-amount-step.ts'

/** The screen of `AMOUNT`. */
export function AmountStep() {
  const { state } = useSendFlowState()
  const { account, parentAccount } = state.account
  const { transaction } = state.transaction
  return (
    account &&
    transaction && (
      <Amount account={account} parentAccount={parentAccount} transaction={transaction} />
    )
  )
}

const Amount = (sending: Sending) => <AmountStepView {...useAmountStep(sending)} />
