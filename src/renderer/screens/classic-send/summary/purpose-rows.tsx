import { Suspense } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import { useDeviceTransactionConfig } from '#core/transactions/use-device-transaction-config.ts'
import { TransactionFields } from '#renderer/shell/device-action/screens/review/transaction-fields.tsx'
import { getFamilyPieces } from '../family/send-family-fields.tsx'
import { SummaryRow } from './summary-row.tsx'

type Props = {
  account: AccountLike
  parentAccount: Account | null
  transaction: TransactionCommon & { mode?: string }
  status: TransactionStatus
  /** Stands in other rows already. */
  memo: string | undefined
}

/**
 * What a transaction does that is no payment, such as a stake, as the device will show it. Where that does
 * not name it, a text `<family>.mode.<mode>` does.
 */
export function PurposeRows({ memo, ...review }: Props) {
  const { account, parentAccount, transaction } = review
  const { t } = useTranslation()
  const action = t(`${transaction.family}.mode.${transaction.mode}`, { defaultValue: '' })
  const { fields } = useDeviceTransactionConfig(review)
  const { freshAddress } = getMainAccount(account, parentAccount)
  const isKnown = (field: DeviceTransactionField) =>
    field.type === 'amount' ||
    field.type === 'fees' ||
    field.label === 'Amount' ||
    (field.type === 'address' && field.address === freshAddress) ||
    (field.type === 'text' && field.value === memo)
  const shown = fields.filter(field => !isKnown(field))
  return (
    <>
      {action && <SummaryRow label={t('send.steps.details.action')}>{action}</SummaryRow>}
      {shown.length > 0 && (
        <div className="border-y border-muted-subtle py-16">
          {/* Else the whole dialog would wait for the family's pieces. */}
          <Suspense>
            <TransactionFields
              {...review}
              fields={shown}
              fieldComponents={getFamilyPieces(review)?.transactionConfirmFields?.fieldComponents}
            />
          </Suspense>
        </div>
      )}
    </>
  )
}
