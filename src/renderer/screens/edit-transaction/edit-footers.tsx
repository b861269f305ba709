import { getMainAccount } from '#core/accounts/account-parts.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { StepContinueButton } from '#renderer/screens/flow-frame/step-continue-button.tsx'
import type { EditStepProps } from './edit-flow.ts'
import { EditTransactionBuyButton } from './fees/edit-transaction-buy-button.tsx'
import { TransactionErrorBanner } from './transaction-error-banner.tsx'

export function EditTransactionFeesFooter(props: EditStepProps) {
  const { account, parentAccount, status } = props
  const { replacement, replacementTransactionUnderpriced, gasPrice, maxFee } = status.errors
  return (
    <>
      {account && isErrorNamed(gasPrice ?? maxFee, 'NotEnoughGas') && (
        <EditTransactionBuyButton account={getMainAccount(account, parentAccount)} />
      )}
      <Footer
        {...props}
        id="send-amount-continue-button"
        // Others stand at the fields.
        shownErrors={{ replacement, replacementTransactionUnderpriced }}
        nextStepId="summary"
      />
    </>
  )
}

export const EditTransactionSummaryFooter = (props: EditStepProps) => (
  <Footer
    {...props}
    id="send-summary-continue-button"
    shownErrors={props.status.errors}
    nextStepId="device"
  />
)

type FooterProps = EditStepProps & {
  id: string
  shownErrors: Record<string, Error | undefined>
  nextStepId: string
}

function Footer({ id, shownErrors, nextStepId, ...props }: FooterProps) {
  const { status, bridgePending, transactionHasBeenValidated, transitionTo } = props
  const hasErrors = Object.keys(status.errors).length > 0
  return (
    <>
      <TransactionErrorBanner
        transactionHasBeenValidated={transactionHasBeenValidated}
        errors={shownErrors}
      />
      <StepContinueButton
        id={id}
        isLoading={bridgePending}
        disabled={bridgePending || transactionHasBeenValidated || hasErrors}
        onClick={() => transitionTo(nextStepId)}
      />
    </>
  )
}
