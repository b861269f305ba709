import { getMainAccount } from '#core/accounts/account-parts.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import type { TransactionStatus } from '#core/model/transaction.ts'
import { ErrorBanner } from '#design/older/alerts/error-banner.tsx'
import { InsufficientFundsWarning } from '#design/older/alerts/insufficient-funds-warning.tsx'
import { ServiceStatusWarnings } from '#design/older/alerts/service-status-warnings.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { SendAccountFooter } from '#renderer/screens/classic-send/amount/send-account-footer.tsx'
import type { SendStepProps } from '#renderer/screens/classic-send/dialog/send-steps.ts'
import { SendAmountFields } from '#renderer/screens/classic-send/family/send-family-fields.tsx'
import { StepContinueButton } from '#renderer/screens/flow-frame/step-continue-button.tsx'
import { useAppAdvice } from '#renderer/screens/flow-frame/use-app-advice.ts'
import { closeAllModals } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

/** The app that asks has set the amount; the fee is the user's choice. */
export function SignTransactionAmountStep(props: SendStepProps) {
  const { account, parentAccount, transaction, status, onChangeTransaction } = props
  const dispatch = useAppDispatch()
  const error = findError(status)
  const advice = useAppAdvice(error, status)
  if (!account || !transaction) return null
  const mainAccount = getMainAccount(account, parentAccount)
  const { gasPrice } = status.errors
  const { feeTooHigh: _shownAtFee, ...warnings } = status.warnings
  const [warning] = Object.values(warnings)
  return (
    <Box flow={4}>
      <TrackPage category="Sign Transaction Flow" name="Step Amount" />
      <ServiceStatusWarnings currencies={[mainAccount.currency]} />
      {!gasPrice && (error ?? warning) && (
        <ErrorBanner error={error ?? warning} warning={!error} advice={advice} mb={0} />
      )}
      <SendAmountFields
        {...props}
        key={account.id}
        account={mainAccount}
        parentAccount={null}
        transaction={transaction}
        onChange={onChangeTransaction}
      />
      <InsufficientFundsWarning
        account={mainAccount}
        gasPriceError={gasPrice}
        trackingSource="sign flow"
        handleRequestClose={() => dispatch(closeAllModals())}
      />
    </Box>
  )
}

/** Errors of the fee stand at its field. */
function findError({ errors }: TransactionStatus): Error | undefined {
  return Object.entries(errors).find(([field]) => !/fee|gas/i.test(field))?.[1]
}

export function SignTransactionAmountFooter(props: SendStepProps) {
  const { account, parentAccount, status, bridgePending, transitionTo } = props
  if (!account) return null
  return (
    <>
      <SendAccountFooter {...{ account, parentAccount, status, bridgePending }} />
      <StepContinueButton
        id="sign-transaction-amount-continue-button"
        isLoading={bridgePending}
        disabled={bridgePending || Object.keys(status.errors).length > 0}
        onClick={() => transitionTo('summary')}
      />
    </>
  )
}
