import { useTranslation } from '#core/display/use-translation.ts'
import { AmountDisplay } from '#design/norva/amounts/amount-display.tsx'
import { LineChart } from '#design/norva/charts/line-chart.tsx'
import { AccountDetailHeroActions } from '#renderer/screens/account-actions/account-detail-hero-actions.tsx'
import { calmAxis } from '#renderer/screens/balance/chart/calm-axis.ts'
import { MissingBalance } from '#renderer/screens/balance/missing-balance.tsx'
import { PortfolioTrend } from './portfolio-trend.tsx'
import type { PortfolioBalanceModel } from './use-portfolio-balance-header.ts'
import { useQuickActions } from './use-quick-actions.ts'

/** As high as what stands beside it. */
const CHART_HEIGHT = 136

export function PortfolioBalance(model: PortfolioBalanceModel) {
  const { t } = useTranslation()
  const { actions, runAction } = useQuickActions()
  return (
    <div className="flex items-end gap-40">
      <div className="flex min-w-256 shrink-0 flex-col gap-20">
        {model.balanceAvailable ? (
          <BalanceButton {...model} />
        ) : (
          <MissingBalance isAwaited={model.chart.loading} />
        )}
        <AccountDetailHeroActions actions={actions} onActionPress={runAction} />
      </div>
      <LineChart
        {...model.chart}
        aria-label={t('graph.balanceOverTime')}
        animate={false}
        yAxis={calmAxis}
        className="min-w-0"
        height={CHART_HEIGHT}
      />
    </div>
  )
}

/** Leads to the page that tells more about the balance. */
const BalanceButton = (model: PortfolioBalanceModel) => (
  <button
    type="button"
    className="group flex cursor-pointer flex-col items-start gap-4 rounded-sm outline-offset-8 outline-focus focus-visible:outline-2"
    onClick={model.navigateToAnalytics}
  >
    <AmountDisplay
      value={model.balance}
      formatter={model.formatter}
      hidden={model.discreet}
      loading={model.isLoading}
      animate={!model.moment}
    />
    {model.moment ? (
      <span className="body-2 text-muted">{model.moment}</span>
    ) : (
      <PortfolioTrend valueChange={model.valueChange} />
    )}
  </button>
)
