import { useEffect } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { SyncOneAccountOnMount } from '#core/sync/sync-components.tsx'
import { ErrorDisplay } from '#design/older/alerts/error-display.tsx'
import { SuccessDisplay } from '#design/older/steps/success-display.tsx'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import type { EditStepProps } from '../edit-flow.ts'
import { explainEditError } from './explain-edit-error.ts'

/** What became of the change, and so of the first payment. */
export function EditConfirmationStep(props: EditStepProps) {
  const { t, account, parentAccount, optimisticOperation, error, signed, editType } = props
  // The details that led here are those of a payment that is gone.
  useEffect(() => {
    if (optimisticOperation) setDrawer()
  }, [optimisticOperation])
  if (optimisticOperation) {
    const texts = `operation.edit.${editType === 'cancel' ? 'cancel' : 'speedUp'}.done`
    return (
      <>
        <SyncOneAccountOnMount
          reason="transaction-flow-confirmation"
          priority={10}
          accountId={optimisticOperation.accountId}
        />
        <SuccessDisplay title={t(`${texts}.title`)} description={t(`${texts}.text`)} />
      </>
    )
  }
  if (!error || !account) return null
  return signed ? (
    <>
      {/* It may have been confirmed in the meantime. */}
      <SyncOneAccountOnMount
        reason="transaction-flow-confirmation"
        priority={10}
        accountId={getMainAccount(account, parentAccount).id}
      />
      <ErrorDisplay error={explainEditError({ error, account, parentAccount })} withExportLogs />
    </>
  ) : (
    <ErrorDisplay error={error} withExportLogs list={t('operation.edit.unchanged')} />
  )
}
