import { StepContinueButton } from '#renderer/screens/flow-frame/step-continue-button.tsx'
import type { SendStepProps } from '../dialog/send-steps.ts'

export type SendSummaryFooterProps = Pick<
  SendStepProps,
  'account' | 'status' | 'bridgePending' | 'transitionTo'
> & { id?: string }

export function SendSummaryFooter(props: SendSummaryFooterProps) {
  const { account, status, bridgePending, transitionTo } = props
  if (!account) return null
  return (
    <StepContinueButton
      id={props.id ?? 'send-summary-continue-button'}
      isLoading={bridgePending}
      disabled={bridgePending || Object.keys(status.errors).length > 0}
      onClick={() => transitionTo('device')}
    />
  )
}
