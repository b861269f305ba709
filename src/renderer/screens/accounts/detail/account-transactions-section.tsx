import { useLocation } from 'react-router'
import { flattenAccounts } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { RecentTransactionsSection } from '#renderer/screens/asset/lists/recent-transactions-section.tsx'

export function AccountTransactionsSection({ account }: { account: Account }) {
  const { t } = useTranslation()
  const { pathname } = useLocation()
  return (
    <RecentTransactionsSection
      title={t('history.title')}
      accountIds={flattenAccounts([account]).map(({ id }) => id)}
      trackingPage="Account"
      trackingCurrencyId={account.currency.id}
      backPath={pathname}
    />
  )
}
