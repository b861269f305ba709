import { getMainAccount, listTokenAccounts } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { Alert } from '#design/older/alerts/alert.tsx'

type Props = { account: AccountLike; parentAccount?: Account | null }

/** Other payments to the address fail. */
export function AcceptedAssets({ account, parentAccount }: Props) {
  const { t } = useTranslation()
  const mainAccount = getMainAccount(account, parentAccount)
  const tickers = listTokenAccounts(mainAccount).map(({ token }) => token.ticker)
  return (
    <Alert type="primary">
      {mainAccount.balance.isZero()
        ? t('stellar.receive.new')
        : t('stellar.receive.accepted', { assets: ['XLM', ...tickers].join(', ') })}
    </Alert>
  )
}
