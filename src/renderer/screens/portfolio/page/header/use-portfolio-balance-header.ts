import { useMemo, useState } from 'react'
import { useNavigate } from 'react-router'
import { BigNumber } from '#core/amounts/big-number.ts'
import { setCurrentRouteName, track } from '#core/analytics/track.ts'
import { type AmountFragment, formatCurrencyUnitFragment } from '#core/display/amount-text.ts'
import type { BalancePoint } from '#core/portfolio/portfolio.ts'
import { getLineColor } from '#renderer/screens/balance/chart/extremes.ts'
import { usePortfolioBalanceSummary } from '#renderer/screens/balance/use-portfolio-balance-summary.ts'
import {
  discreetModeSelector,
  localeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { PORTFOLIO_PAGE } from '../page-name.ts'

export type PortfolioBalanceModel = ReturnType<typeof usePortfolioBalanceHeader>

/** How much there is, or was at the moment under the pointer, and how it has changed today. */
export function usePortfolioBalanceHeader() {
  const summary = usePortfolioBalanceSummary()
  const { portfolio, counterValue, displayedBalance, balanceAvailable, valueChange } = summary
  const { balanceHistory } = portfolio
  const unit = counterValue.units[0]
  const locale = useAppSelector(localeSelector)
  const discreet = useAppSelector(discreetModeSelector)
  const write = useAmountWriter()
  const chart = useChartData(balanceHistory, locale)
  const navigate = useNavigate()
  const [scrubbed, setScrubbed] = useState<number>()
  const point = scrubbed === undefined ? undefined : balanceHistory[scrubbed]

  return {
    balance: point ? point.value : displayedBalance,
    /** The moment of the balance, unless that is now. */
    moment: point && formatMoment(point, locale),
    balanceAvailable,
    valueChange,
    discreet,
    isLoading: summary.isLoading,
    formatter: (value: number): AmountFragment =>
      formatCurrencyUnitFragment(unit, new BigNumber(value), { locale, showCode: true }),
    chart: {
      ...chart,
      ...(!balanceAvailable && { series: [] }),
      loading: summary.isAwaited,
      lineColor: getLineColor(valueChange.percentage, chart.series[0]?.data),
      formatValue: (value: number) => write(unit, value),
      onScrub: setScrubbed,
    },
    sync: {
      phase: summary.syncPhase,
      failedAccounts: summary.listOfErrorAccountNames,
      refresh: summary.handleSync,
    },
    navigateToAnalytics() {
      setCurrentRouteName(PORTFOLIO_PAGE)
      void track('button_clicked', { button: 'analytics_page', page: PORTFOLIO_PAGE })
      void navigate('/analytics')
    },
  }
}

/** The chart is worked out anew when one of these changes. */
function useChartData(history: readonly BalancePoint[], locale: string) {
  return useMemo(
    () => ({
      series: [{ id: 'balance', data: history.map(({ value }) => value) }],
      xAxis: {
        tickLabelFormatter(index: number | string) {
          const point = history[Number(index)]
          return point ? formatMoment(point, locale) : ''
        },
      },
    }),
    [history, locale],
  )
}

const formatMoment = ({ date }: BalancePoint, locale: string) =>
  date.toLocaleString(locale, { weekday: 'long', hour: 'numeric', minute: '2-digit' })
