import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import { useDeviceTransactionConfig } from '#core/transactions/use-device-transaction-config.ts'
import { Alert } from '#design/older/alerts/alert.tsx'
import { ConfirmTransactionTitle } from '#design/older/steps/confirm-transaction.tsx'
import { findTransactionType } from '#renderer/shell/device-action/screens/review/transaction-fields.tsx'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'

type Props = {
  account: AccountLike
  parentAccount?: Account | null
  transaction: TransactionCommon & { mode?: string }
  status: TransactionStatus
  device: Device
}

/** The oldest model shows where the recipient keeps the token, and not whom the user typed. */
export function SolanaTokenSendTitle({ device, ...review }: Props) {
  const { t } = useTranslation()
  const { fields } = useDeviceTransactionConfig(review)
  const learnMoreUrl = useLocalizedWebsiteUrl(getPageUrl('solanaTokens'))
  const { subAccountId, mode = 'send' } = review.transaction
  return (
    <>
      <ConfirmTransactionTitle typeTransaction={findTransactionType(fields)} />
      {device.modelId === 'pelloA' && subAccountId && mode === 'send' && (
        <Alert type="warning" learnMoreUrl={learnMoreUrl} mb={3}>
          {t('solana.token.transferWarning')}
        </Alert>
      )}
    </>
  )
}
