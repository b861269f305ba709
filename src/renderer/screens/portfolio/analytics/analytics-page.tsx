import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ChartTrend } from '#design/norva/icons/icon-set.tsx'
import { MessagePage } from '#design/norva/status/message-page.tsx'
import { PageHeader } from '#design/older/utility-layout/page-header.tsx'
import { AfterBalance } from '#renderer/screens/balance/after-balance.tsx'
import { useOpenAddAccount } from '../page/add-account/use-open-add-account.ts'
import { AnalyticsAssetAllocation } from './allocation/analytics-asset-allocation.tsx'
import { AnalyticsPnlSection } from './analytics-pnl-section.tsx'
import { AnalyticsBalanceChart } from './balance/analytics-balance-chart.tsx'
import { AnalyticsLegacyChart } from './balance/analytics-legacy-chart.tsx'
import { useAnalyticsPage } from './use-analytics-page.ts'

/** The whole portfolio in depth. */
export default function AnalyticsPage() {
  const { t } = useTranslation()
  const page = useAnalyticsPage()
  const { selectedTimeRange, counterValue, balanceInfo } = page
  const openAddAccount = useOpenAddAccount()
  return (
    <div className="flex flex-col gap-32">
      <TrackPage
        category="Analytics"
        range={selectedTimeRange}
        countervalue={counterValue.ticker}
      />
      <PageHeader title={t('analytics.title')} onBack={page.navigateToDashboard} />
      {page.shouldDisplayPnl ? (
        <AnalyticsBalanceChart page={page} />
      ) : (
        <>
          <div className="rounded-lg bg-surface p-24">
            <AnalyticsLegacyChart balanceInfo={balanceInfo} range={selectedTimeRange} />
          </div>
          <MessagePage icon={ChartTrend} title={t('analytics.empty')}>
            <ActionButton onClick={openAddAccount}>{t('analytics.addAccount')}</ActionButton>
          </MessagePage>
        </>
      )}
      <AfterBalance>
        <AnalyticsPnlSection />
        {page.shouldDisplayAssetSection && <AnalyticsAssetAllocation />}
      </AfterBalance>
    </div>
  )
}
