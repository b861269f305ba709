import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { Alert } from '#design/older/alerts/alert.tsx'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'

type Props = { account: AccountLike; parentAccount?: Account | null }

/** Tokens arrive there all the same, but cannot leave. */
export function NewAddressWarning({ account, parentAccount }: Props) {
  const { t } = useTranslation()
  if (getMainAccount(account, parentAccount).operationsCount > 0) return null
  return (
    <Alert type="warning" learnMoreUrl={getPageUrl('TronSendTrc20ToNewAccountForbidden')}>
      {t('tron.receive.newAddressTRC20')}
    </Alert>
  )
}
