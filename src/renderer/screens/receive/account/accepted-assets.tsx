import { getMainAccount, listTokenAccounts } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { Alert } from '#design/older/alerts/alert.tsx'

type Props = { account: AccountLike; parentAccount?: Account | null }

/**
 * For networks on which an account takes only the assets that it has added: other payments to its address
 * fail. The family's texts say so under `<family>.receive`.
 */
export function AcceptedAssets({ account, parentAccount }: Props) {
  const { t } = useTranslation()
  const mainAccount = getMainAccount(account, parentAccount)
  const { family, ticker } = mainAccount.currency
  const tickers = listTokenAccounts(mainAccount).map(({ token }) => token.ticker)
  return (
    <Alert type="primary">
      {mainAccount.balance.isZero()
        ? t(`${family}.receive.new`)
        : t(`${family}.receive.accepted`, { assets: [ticker, ...tickers].join(', ') })}
    </Alert>
  )
}
