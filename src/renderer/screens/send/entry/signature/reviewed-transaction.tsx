import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import { useDeviceTransactionConfig } from '#core/transactions/use-device-transaction-config.ts'
import { TransactionConfirmField } from '#design/components/steps/confirm-transaction.tsx'
import { TransactionFields } from '../../../../shell/device-action/screens/review/transaction-fields.tsx'
import { getFamilyUiModule } from '../../../../shell/families/family-ui-modules.ts'

export type ReviewedTransactionProps = {
  account: AccountLike
  parentAccount?: Account | null | undefined
  transaction: TransactionCommon
  status: TransactionStatus
}

/** What the device is about to show, for the user to compare. */
export function ReviewedTransaction(review: ReviewedTransactionProps) {
  const { account, parentAccount, transaction } = review
  const { t } = useTranslation()
  const { recipient } = transaction
  const { fields } = useDeviceTransactionConfig(review)
  const others = fields.filter(field => field.type !== 'address' || field.address !== recipient)
  const family = getFamilyUiModule(getFamilyOfAccount(account, parentAccount))
  const { fieldComponents, footer: Footer } = family?.transactionConfirmFields ?? {}
  return (
    <div data-testid="send-reviewed-transaction" className="w-full">
      <TransactionConfirmField label={t('send.steps.details.to')}>
        <span className="max-w-256 text-end body-3 wrap-anywhere text-base select-text">
          {recipient}
        </span>
      </TransactionConfirmField>
      <TransactionFields {...review} fields={others} fieldComponents={fieldComponents} />
      {Footer && <Footer transaction={transaction} />}
    </div>
  )
}
