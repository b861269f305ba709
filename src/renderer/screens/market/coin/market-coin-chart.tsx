import { useMemo, useState } from 'react'
import { formatMarketNumber, roundMarketPrice } from '#core/display/market-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { RangeLineChart } from '#design/norva/charts/range-line-chart.tsx'
import { Trend } from '#design/norva/media/trend.tsx'
import { useChartDateFormatter } from '#renderer/screens/balance/chart/use-chart-date-formatter.ts'
import { MARKET_LIST_RANGES } from '../market-ranges.ts'
import type { MarketCoin } from './use-market-coin-view-model.ts'

export function MarketCoinChart({ coin }: { coin: MarketCoin }) {
  const { t } = useTranslation()
  const { currency, dataChart, range, counterValueUnit: unit, locale } = coin
  const [scrubbed, scrubTo] = useState<number>()
  const formatDate = useChartDateFormatter(range === '1h' || range === '24h' ? '1d' : range)
  const series = useMemo(
    () => [{ id: 'price', data: dataChart?.map(({ value }) => value) ?? [] }],
    [dataChart],
  )
  const xAxis = useMemo(
    () => ({
      tickLabelFormatter: (index: number | string) =>
        formatDate(dataChart?.[Number(index)]?.time ?? 0),
    }),
    [dataChart, formatDate],
  )
  const format = (value: number | undefined) =>
    formatMarketNumber({ value: roundMarketPrice(value), unit, locale })
  const point = scrubbed === undefined ? undefined : dataChart?.[scrubbed]
  const change = currency?.priceChangePercentage[range]
  return (
    <section className="flex flex-col gap-12">
      <p className="flex items-baseline gap-12">
        <span className="heading-2-semi-bold text-base tabular-nums">
          {format(point?.value ?? currency?.price)}
        </span>
        {point ? (
          <span className="body-2 text-muted">{formatDate(point.time)}</span>
        ) : (
          change !== undefined && <Trend value={change} />
        )}
      </p>
      <RangeLineChart
        aria-label={t('assetDetails.chart')}
        rangesLabel={t('market.range.label')}
        ranges={MARKET_LIST_RANGES.map(({ value, labelKey }) => ({
          key: value,
          label: t(labelKey),
        }))}
        selectedRange={range}
        onRangeChange={coin.changeRange}
        series={series}
        lineColor={coin.color}
        loading={coin.isLoadingDataChart}
        emptyText={t(coin.retry ? 'portfolio.noPrices' : 'market.noPrice')}
        xAxis={xAxis}
        formatValue={format}
        onScrub={scrubTo}
      />
    </section>
  )
}
