import type { ReactNode } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import { Alert } from '#design/older/alerts/alert.tsx'
import { ServiceStatusWarnings } from '#design/older/alerts/service-status-warnings.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { SendAmountFields } from '#renderer/screens/classic-send/family/send-family-fields.tsx'

export type EditTransactionFeesStepProps = {
  accountId: string
  account: AccountLike
  parentAccount?: Account | null | undefined
  status: TransactionStatus
  transaction: TransactionCommon
  onChange(transaction: TransactionCommon): void
  updateTransaction(updater: (transaction: TransactionCommon) => TransactionCommon): void
  bridgePending: boolean
  transactionToUpdate: TransactionCommon
  pendingFeesInfoTitle: string
  /** What the pending transaction pays. */
  feeDetails: readonly ReactNode[]
}

/** The family's fee fields, and what the fee has to beat. */
export function EditTransactionFeesStep(props: EditTransactionFeesStepProps) {
  const { accountId, pendingFeesInfoTitle, feeDetails, ...fields } = props
  const { account, parentAccount = null } = fields
  return (
    <Box flow={4}>
      <ServiceStatusWarnings currencies={[getMainAccount(account, parentAccount).currency]} />
      <SendAmountFields {...fields} key={accountId} parentAccount={parentAccount} />
      <Alert type="primary" title={pendingFeesInfoTitle}>
        <ul className="list-disc ps-16">
          {feeDetails.map((detail, place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: they never change their places
            <li key={place}>{detail}</li>
          ))}
        </ul>
      </Alert>
    </Box>
  )
}
