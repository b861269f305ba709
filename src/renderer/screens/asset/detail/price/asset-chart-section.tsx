import { useMemo } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { RangeLineChart } from '#design/norva/charts/range-line-chart.tsx'
import { calmAxis } from '#renderer/screens/balance/chart/calm-axis.ts'
import { getLineColor } from '#renderer/screens/balance/chart/extremes.ts'
import { hideTransactionsOnChartSelector } from '#renderer/screens/market/market.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { assetRangeKeys } from '../asset-ranges.ts'
import type { AssetDetail } from '../use-asset-detail-view-model.ts'
import { AssetChartOptionsMenu } from './asset-chart-options-menu.tsx'
import { markOperations } from './operation-marks.ts'
import type { AssetPrice } from './use-asset-price.ts'

/** Leaves the balance and what can be done with it in view, also in a low window. */
const CHART_HEIGHT = 152

type Props = { asset: AssetDetail; price: AssetPrice }

export function AssetChartSection({ asset, price }: Props) {
  const { t } = useTranslation()
  const { distributionItem, talisoId, selectedRange, onRangeChange } = asset
  const { values, timestamps, formatDate, isLoading } = price.chart
  const areMarksHidden = useAppSelector(hideTransactionsOnChartSelector)
  const accounts = areMarksHidden ? undefined : distributionItem?.accounts
  const points = useMemo(() => markOperations(accounts ?? [], timestamps), [accounts, timestamps])
  const series = useMemo(() => [{ id: 'price', data: values }], [values])
  const xAxis = useMemo(
    () => ({
      tickLabelFormatter: (index: number | string) => formatDate(timestamps[Number(index)] ?? 0),
    }),
    [timestamps, formatDate],
  )
  const [first = 0] = values
  const change = first && (values.at(-1) ?? 0) / first - 1
  return (
    <section className="relative">
      {distributionItem && talisoId && (
        <div className="absolute end-0 top-0 z-1">
          <AssetChartOptionsMenu currencyId={talisoId} />
        </div>
      )}
      <RangeLineChart
        aria-label={t('assetDetails.chart')}
        rangesLabel={t('assetDetails.range.label')}
        ranges={assetRangeKeys.map(key => ({ key, label: t(`assetDetails.range.${key}`) }))}
        selectedRange={selectedRange}
        onRangeChange={onRangeChange}
        series={series}
        lineColor={getLineColor(change)}
        loading={isLoading}
        emptyText={t(findEmptyText(asset, price))}
        margin={margin}
        height={CHART_HEIGHT}
        xAxis={xAxis}
        yAxis={calmAxis}
        formatValue={price.format}
        points={points}
        onScrub={price.scrubTo}
      />
    </section>
  )
}

function findEmptyText({ distributionItem }: AssetDetail, { price, retry }: AssetPrice): string {
  const hasPrice = price !== undefined || distributionItem?.countervalue !== undefined
  if (retry) return hasPrice ? 'assetDetails.chartNotAvailable' : 'portfolio.noPrices'
  return hasPrice ? 'assetDetails.noChart' : 'market.noPrice'
}

const margin = { top: 32, bottom: 8 }
