import { useTranslation } from '#core/display/use-translation.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { useErrorText } from '#design/older/form/localized-error-text.tsx'
import { StepButton } from '#design/older/steps/step-buttons.tsx'
import { SendAccountFooter } from '#renderer/screens/classic-send/amount/send-account-footer.tsx'
import { StepContinueButton } from '#renderer/screens/flow-frame/step-continue-button.tsx'
import type { StakingStepProps } from './staking-flow.ts'

/** The fees, and the way on once the step has all it needs. */
export function StakingFooter(props: StakingStepProps) {
  const { t, account, status, bridgePending, isReady, nextStepId, transitionTo, closeModal } = props
  return (
    <>
      <SendAccountFooter {...{ account, status, bridgePending }} />
      {props.hasCancel && (
        <StepButton isSecondary onClick={closeModal}>
          {t('common.cancel')}
        </StepButton>
      )}
      <StepContinueButton
        id="modal-continue-button"
        isLoading={bridgePending}
        disabled={!isReady}
        reason={useMissingText(props.missing)}
        onClick={() => transitionTo(nextStepId)}
      />
    </>
  )
}

/** Who gets a stake is a validator. */
function useMissingText(missing: Error | undefined): string {
  const { t } = useTranslation()
  const text = useErrorText(missing)
  return isErrorNamed(missing, 'RecipientRequired') ? t('errors.ValAddressRequired.title') : text
}
