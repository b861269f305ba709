import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import { useDeviceTransactionConfig } from '#core/transactions/use-device-transaction-config.ts'
import { TransactionFields } from '#renderer/shell/device-action/screens/review/transaction-fields.tsx'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'

export type ReviewedTransactionProps = {
  account: AccountLike
  parentAccount?: Account | null | undefined
  transaction: TransactionCommon
  status: TransactionStatus
}

/** What the device is about to show, for the user to compare. */
export function ReviewedTransaction({
  device,
  ...review
}: ReviewedTransactionProps & { device: Device }) {
  const { account, parentAccount, transaction } = review
  const { t } = useTranslation()
  const { fields } = useDeviceTransactionConfig(review)
  const family = getFamilyUiModule(getFamilyOfAccount(account, parentAccount))
  const pieces = family?.transactionConfirmFields ?? {}
  const { fieldComponents, warning: Warning, footer: Footer } = pieces
  return (
    <div data-testid="send-reviewed-transaction" className="w-full">
      <TransactionFields {...review} fields={fields} fieldComponents={fieldComponents} />
      {Warning && (
        <Warning {...review} recipientWording={t('TransactionConfirm.recipientWording.send')} />
      )}
      {Footer && <Footer transaction={transaction} device={device} />}
    </div>
  )
}
