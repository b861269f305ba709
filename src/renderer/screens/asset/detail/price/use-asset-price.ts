import { useMemo, useState } from 'react'
import { formatMarketNumber, roundMarketPrice } from '#core/display/market-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { joinRetries, useMarketCurrencyChart } from '#core/market/use-market.ts'
import { useChartDateFormatter } from '#renderer/screens/balance/chart/use-chart-date-formatter.ts'
import { computeVariation, type Variation } from '#renderer/screens/balance/chart/variation.ts'
import { useCounterValueUnit } from '#renderer/screens/market/use-counter-value-unit.ts'
import { localeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { assetRanges } from '../asset-ranges.ts'
import type { AssetDetail } from '../use-asset-detail-view-model.ts'

export type AssetPrice = ReturnType<typeof useAssetPrice>

/** The market's price, now or at the moment under the pointer, and its history over the range. */
export function useAssetPrice({
  marketData,
  selectedRange,
}: Pick<AssetDetail, 'marketData' | 'selectedRange'>) {
  const { t } = useTranslation()
  const locale = useAppSelector(localeSelector)
  const formatDate = useChartDateFormatter(selectedRange)
  const [scrubbedIndex, scrubTo] = useState<number>()

  const { marketId = '', counterCurrency, marketCurrencyData: market } = marketData
  const unit = useCounterValueUnit(counterCurrency)
  const range = assetRanges[selectedRange]
  const chart = useMarketCurrencyChart(
    { id: marketId, counterCurrency, range },
    { skip: !marketId },
  )
  const { values, timestamps } = useMemo(
    () => ({
      values: chart.data?.map(({ value }) => value) ?? [],
      timestamps: chart.data?.map(({ time }) => time) ?? [],
    }),
    [chart.data],
  )

  const scrubbed = scrubbedIndex === undefined ? undefined : chart.data?.[scrubbedIndex]
  const price = scrubbed?.value ?? market?.price ?? values.at(-1)
  const format = (value: number) =>
    formatMarketNumber({ value: roundMarketPrice(value), unit, locale })
  const variation =
    price === undefined
      ? undefined
      : values[0] !== undefined
        ? computeVariation(values[0], price, { percentageUnit: 'percentPoints' })
        : estimateVariation(price, market?.priceChangePercentage[range])

  return {
    price,
    format,
    variation,
    isScrubbing: scrubbed !== undefined,
    label: scrubbed ? formatDate(scrubbed.time) : t(`assetDetails.range.${selectedRange}`),
    isLoading: marketData.isLoading && !market,
    chart: { values, timestamps, formatDate, isLoading: chart.isLoading || marketData.isLoading },
    scrubTo,
    retry: joinRetries(marketData.retry, chart.retry),
  }
}

/** From the market's own figure, until the history is there. */
function estimateVariation(price: number, percentage: number | undefined): Variation | undefined {
  if (percentage === undefined) return undefined
  return { percentage, variationFiat: price - price / (1 + percentage / 100) }
}
