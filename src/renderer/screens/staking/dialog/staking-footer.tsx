import { StepButton } from '#design/older/steps/step-buttons.tsx'
import { SendAccountFooter } from '#renderer/screens/classic-send/amount/send-account-footer.tsx'
import { StepContinueButton } from '#renderer/screens/flow-frame/step-continue-button.tsx'
import type { StakingStepProps } from './staking-flow.ts'

/** The fees, and the way on once the step has all it needs. */
export function StakingFooter(props: StakingStepProps) {
  const { t, account, status, bridgePending, isReady, nextStepId, transitionTo, closeModal } = props
  return (
    <>
      <SendAccountFooter account={account} status={status} />
      {props.hasCancel && (
        <StepButton isSecondary onClick={closeModal}>
          {t('common.cancel')}
        </StepButton>
      )}
      <StepContinueButton
        id="modal-continue-button"
        isLoading={bridgePending}
        disabled={!isReady}
        onClick={() => transitionTo(nextStepId)}
      />
    </>
  )
}
