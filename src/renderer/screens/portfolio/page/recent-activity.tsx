import { useTranslation } from '#core/display/use-translation.ts'
import { RecentTransactionsSection } from '#renderer/screens/asset/lists/recent-transactions-section.tsx'
import { PORTFOLIO_PAGE } from './page-name.ts'

export function RecentActivity() {
  const { t } = useTranslation()
  return (
    <RecentTransactionsSection
      title={t('portfolio.recentActivity')}
      trackingPage={PORTFOLIO_PAGE}
      backPath="/"
    />
  )
}
