import { StepContinueButton } from '#renderer/screens/flow-frame/step-continue-button.tsx'
import type { ReceiveStepProps } from '../dialog/receive-steps.ts'
import { FamilyReceiveWarningFooter } from './family-receive-warning.tsx'

export function ReceiveAccountFooter(props: ReceiveStepProps) {
  const { account, token, receiveTokenMode, transitionTo } = props
  return (
    <>
      <FamilyReceiveWarningFooter {...props} />
      <StepContinueButton
        id="modal-continue-button"
        disabled={!account || (receiveTokenMode && !token)}
        onClick={() => transitionTo('device')}
      />
    </>
  )
}
