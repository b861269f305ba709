import { getMainAccount, listAcceptedTokens } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { Alert } from '#design/older/alerts/alert.tsx'
import { getAccountUrl } from '#renderer/shell/routes/account-paths.ts'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'

type Props = { account: AccountLike; parentAccount?: Account | null }

/**
 * For networks on which an account takes only the assets that it has added: other payments to its address
 * fail. The family's texts say so under `<family>.receive`.
 */
export function AcceptedAssets({ account, parentAccount }: Props) {
  const { t } = useTranslation()
  const mainAccount = getMainAccount(account, parentAccount)
  const { family, ticker } = mainAccount.currency
  const tickers = listAcceptedTokens(mainAccount).map(({ ticker }) => ticker)
  const openAccount = useWayTo(getAccountUrl(mainAccount.id))
  if (mainAccount.balance.isZero())
    return <Alert type="primary">{t(`${family}.receive.new`)}</Alert>
  return (
    <Alert
      type="primary"
      learnMoreIsInternal
      learnMoreLabel={t('receive.openAccount')}
      onLearnMore={openAccount}
    >
      {t(`${family}.receive.accepted`, { assets: [ticker, ...tickers].join(', ') })}
    </Alert>
  )
}
