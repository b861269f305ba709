import { useTranslation } from '#core/display/use-translation.ts'
import { RecentTransactionsSection } from '#renderer/screens/asset/lists/recent-transactions-section.tsx'
import { useReadHistories } from '#renderer/screens/history/rows/use-read-histories.ts'
import { PORTFOLIO_PAGE } from './page-name.ts'

export function RecentActivity() {
  const { t } = useTranslation()
  const areRead = useReadHistories()
  if (!areRead) return null
  return (
    <RecentTransactionsSection
      title={t('portfolio.recentActivity')}
      trackingPage={PORTFOLIO_PAGE}
      backPath="/"
    />
  )
}
