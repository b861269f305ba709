import { getMainAccount, listTokenAccounts } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { Alert } from '#design/older/alerts/alert.tsx'

type Props = { account: AccountLike; parentAccount?: Account | null }

/** The network refuses to send the address anything else. */
export function AcceptedAssets({ account, parentAccount }: Props) {
  const { t } = useTranslation()
  const mainAccount = getMainAccount(account, parentAccount)
  const assets = ['ALGO', ...listTokenAccounts(mainAccount).map(({ token }) => token.ticker)]
  return (
    <Alert type="primary">
      {mainAccount.balance.isZero()
        ? t('algorand.receive.new')
        : t('algorand.receive.accepted', { assets: assets.join(', ') })}
    </Alert>
  )
}
