import { useState } from 'react'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { appLogger } from '#core/log/app-logger.ts'
import type { AccountLike } from '#core/model/account.ts'
import { toReadingError } from '#core/network/network-errors.ts'
import { StepContinueButton } from '#renderer/screens/flow-frame/step-continue-button.tsx'
import type { EditStepProps } from '../edit-flow.ts'
import { TransactionErrorBanner } from '../transaction-error-banner.tsx'
import { useApplyEditPatch } from './use-apply-edit-patch.ts'

export function EditMethodFooter({ account, ...props }: EditStepProps) {
  return account ? <Footer {...props} account={account} /> : null
}

function Footer(props: EditStepProps & { account: AccountLike }) {
  const { account, parentAccount, editType, permissions, transactionHasBeenValidated } = props
  const { isApplying, setApplying } = props
  const { getEditTransactionPatch: getPatch } = useAccountBridge(account, parentAccount)
  const apply = useApplyEditPatch({ ...props, getPatch })
  const [error, setError] = useState<Error>()
  const canEdit =
    permissions?.haveFundToCancel ||
    (permissions?.haveFundToSpeedup && permissions.isOldestEditableOperation)

  async function goOn() {
    setApplying(true)
    setError(undefined)
    try {
      await apply()
    } catch (thrown) {
      appLogger.warn('a pending payment cannot be replaced', thrown)
      setError(toReadingError(thrown))
    }
    setApplying(false)
  }

  return (
    <>
      <TransactionErrorBanner
        transactionHasBeenValidated={transactionHasBeenValidated}
        errors={{ error }}
      />
      <StepContinueButton
        id="send-recipient-continue-button"
        isLoading={isApplying}
        disabled={!canEdit || !editType || transactionHasBeenValidated}
        onClick={goOn}
      />
    </>
  )
}
