import { useNavigate } from 'react-router'
import type { Operation } from '#core/model/operation.ts'
import { findPartOf } from '#core/operations/operation-parts.ts'
import { RetryButton, StepButton } from '#design/older/steps/step-buttons.tsx'
import { isSurelyUnsent } from '#renderer/screens/flow-frame/signing/explain-send-error.ts'
import { openOperationDetails } from '#renderer/screens/history/drawer/open-operation-details.ts'
import { getAccountUrl } from '#renderer/shell/routes/account-paths.ts'
import type { StakingStepProps } from './staking-flow.ts'
import { mayBeSent } from './staking-result.tsx'

export function StakingResultFooter(props: StakingStepProps) {
  const { t, text, account, analytics, optimisticOperation, error, closeModal } = props
  const navigate = useNavigate()

  function showDetails(operation: Operation) {
    closeModal()
    if (props.opensAccount) return void navigate(getAccountUrl(account.id))
    const { id: operationId } = findPartOf(operation, account.id)
    openOperationDetails({ operationId, accountId: account.id })
  }

  function retry() {
    props.onRetry()
    props.transitionTo(props.retryStepId)
  }

  // Signed anew, what may be on its way could be staked twice.
  const canRetry =
    !optimisticOperation && error !== null && isSurelyUnsent(error) && !mayBeSent(props)
  return (
    <>
      <StepButton isSecondary={canRetry || !!optimisticOperation} onClick={closeModal}>
        {t('common.close')}
      </StepButton>
      {optimisticOperation && (
        <StepButton
          event={analytics.details ?? `${analytics.result} Step 3 View OpD Clicked`}
          onClick={() => showDetails(optimisticOperation)}
        >
          {text('steps.confirmation.success.cta')}
        </StepButton>
      )}
      {canRetry && <RetryButton onClick={retry} />}
    </>
  )
}
