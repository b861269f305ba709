import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { findPartOf } from '#core/operations/operation-parts.ts'
import { RetryButton, StepButton } from '#design/older/steps/step-buttons.tsx'
import { canRetrySending } from '#renderer/screens/flow-frame/signing/explain-send-error.ts'
import { openOperationDetails } from '#renderer/screens/history/drawer/open-operation-details.ts'
import type { SendStepProps } from '../dialog/send-steps.ts'

export type SendConfirmationFooterProps = Pick<
  SendStepProps,
  | 't'
  | 'transitionTo'
  | 'account'
  | 'parentAccount'
  | 'onRetry'
  | 'optimisticOperation'
  | 'error'
  | 'signed'
  | 'closeModal'
>

export function SendConfirmationFooter(props: SendConfirmationFooterProps) {
  const { t, account, parentAccount, optimisticOperation, error, signed, closeModal } = props

  function showDetails(account: AccountLike, operation: Operation) {
    closeModal()
    openOperationDetails({
      operationId: findPartOf(operation, account.id).id,
      accountId: account.id,
      ...(parentAccount && { parentId: parentAccount.id }),
    })
  }

  function retry() {
    props.onRetry()
    props.transitionTo('summary')
  }

  if (account && optimisticOperation)
    return (
      <StepButton
        id="send-confirmation-opc-button"
        event="Send Flow Step 4 View OpD Clicked"
        onClick={() => showDetails(account, optimisticOperation)}
      >
        {t('send.steps.confirmation.success.cta')}
      </StepButton>
    )
  if (!error) return null
  if (account && canRetrySending({ account, parentAccount, error, signed }))
    return <RetryButton onClick={retry} />
  return <StepButton onClick={closeModal}>{t('common.close')}</StepButton>
}
