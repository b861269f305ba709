import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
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
          {/* Without the icon of a `MessagePage`, the button is in sight on a small screen, too. */}
          <div className="flex flex-col items-center gap-16 text-center">
            <p className="body-2 text-balance text-muted">{t('analytics.empty')}</p>
            <ActionButton onClick={openAddAccount}>{t('portfolio.addAccountCta')}</ActionButton>
          </div>
        </>
      )}
      <AfterBalance>
        <AnalyticsPnlSection />
        {page.shouldDisplayAssetSection && <AnalyticsAssetAllocation />}
      </AfterBalance>
    </div>
  )
}
