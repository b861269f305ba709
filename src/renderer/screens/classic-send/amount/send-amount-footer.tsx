import { StepContinueButton } from '#renderer/screens/flow-frame/step-continue-button.tsx'
import type { SendStepProps } from '../dialog/send-steps.ts'
import { SendAccountFooter } from './send-account-footer.tsx'

export function SendAmountFooter(props: SendStepProps) {
  const { account, parentAccount, transaction, status, bridgePending, transitionTo } = props
  if (!account) return null
  const hasErrors = Object.keys(status.errors).length > 0
  return (
    <>
      <SendAccountFooter {...{ account, parentAccount, status, bridgePending }} />
      <StepContinueButton
        id="send-amount-continue-button"
        isLoading={bridgePending}
        disabled={!transaction || bridgePending || hasErrors}
        onClick={() => transitionTo('summary')}
      />
    </>
  )
}
