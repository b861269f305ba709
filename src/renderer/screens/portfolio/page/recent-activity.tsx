import { useDeferredValue } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { RecentTransactionsSection } from '../../asset/lists/recent-transactions-section.tsx'
import { PORTFOLIO_PAGE } from './page-name.ts'

/** A long history must not hold up the balance: it comes once the page is there. */
export function RecentActivity() {
  const { t } = useTranslation()
  const isPageThere = useDeferredValue(true, false)
  if (!isPageThere) return null
  return (
    <RecentTransactionsSection
      title={t('portfolio.recentActivity')}
      trackingPage={PORTFOLIO_PAGE}
      backPath="/"
    />
  )
}
