import { useMemo, useState } from 'react'
import { track } from '#core/analytics/track.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { PORTFOLIO_RANGES, rangeOfChartKey } from '#core/portfolio/portfolio-ranges.ts'
import { RangeLineChart } from '#design/norva/charts/range-line-chart.tsx'
import {
  chartMargin,
  getLineColor,
  markExtremes,
} from '#renderer/screens/balance/chart/extremes.ts'
import { useChartDateFormatter } from '#renderer/screens/balance/chart/use-chart-date-formatter.ts'
import { setSelectedTimeRange } from '#renderer/shell/store/settings/settings.slice.ts'
import {
  discreetModeSelector,
  localeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { buildTimeAxis, buildValueAxis } from '../chart/axes.ts'
import { makeSmallestUnitValueFormatter } from '../chart/value-formatters.ts'
import type { AnalyticsPageModel } from '../use-analytics-page.ts'
import { AnalyticsChartHeader } from './analytics-chart-header.tsx'

export type ScrubSelection = { balance: number; timestamp: number }

const yAxis = buildValueAxis()

export function AnalyticsBalanceChart({ page }: { page: AnalyticsPageModel }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const [scrubSelection, setScrubSelection] = useState<ScrubSelection>()
  const { portfolio, balanceInfo, selectedTimeRange, counterValue } = page
  const { balanceHistory } = portfolio
  const rangeKey = PORTFOLIO_RANGES[selectedTimeRange]

  const prices = useMemo(() => balanceHistory.map(({ value }) => value), [balanceHistory])
  const timestamps = useMemo(
    () => balanceHistory.map(({ date }) => date.getTime()),
    [balanceHistory],
  )
  const formatDate = useChartDateFormatter(rangeKey)
  const formatValue = useFormatter(counterValue.units[0])
  const series = useMemo(
    () => [{ id: 'analytics-portfolio-balance', data: prices, label: t('dashboard.header') }],
    [prices, t],
  )
  const isDiscreet = useAppSelector(discreetModeSelector)
  const points = useMemo(
    () => (isDiscreet ? [] : markExtremes(prices, formatValue)),
    [prices, formatValue, isDiscreet],
  )
  const xAxis = useMemo(
    () => buildTimeAxis({ timestamps, selectedRange: rangeKey, formatDate }),
    [timestamps, rangeKey, formatDate],
  )

  function scrubTo(index: number | undefined) {
    const balance = index === undefined ? undefined : prices[index]
    const timestamp = index === undefined ? undefined : timestamps[index]
    const isPoint = Number.isFinite(balance) && timestamp !== undefined
    setScrubSelection(isPoint ? { balance: balance as number, timestamp } : undefined)
  }
  function changeRange(key: string) {
    const timeframe = rangeOfChartKey(key)
    if (!timeframe || timeframe === selectedTimeRange) return
    setScrubSelection(undefined)
    dispatch(setSelectedTimeRange(timeframe))
    void track('timeframe_clicked', { timeframe })
  }
  return (
    <section className="flex flex-col gap-16">
      <AnalyticsChartHeader page={page} scrubSelection={scrubSelection} firstPrice={prices[0]} />
      <RangeLineChart
        aria-label={t('dashboard.header')}
        rangesLabel={t('graph.range')}
        ranges={Object.entries(PORTFOLIO_RANGES).map(([range, key]) => ({
          key,
          label: t(`timeRange.${range}`),
        }))}
        selectedRange={rangeKey}
        onRangeChange={changeRange}
        series={balanceInfo.isAvailable ? series : []}
        lineColor={getLineColor(balanceInfo.valueChange.percentage, prices)}
        loading={page.isAwaited}
        margin={chartMargin}
        xAxis={xAxis}
        yAxis={yAxis}
        formatValue={formatValue}
        points={points}
        onScrub={scrubTo}
      />
    </section>
  )
}

function useFormatter(unit: Unit) {
  const locale = useAppSelector(localeSelector)
  const isDiscreet = useAppSelector(discreetModeSelector)
  return useMemo(
    () => makeSmallestUnitValueFormatter(unit, locale, isDiscreet),
    [unit, locale, isDiscreet],
  )
}
