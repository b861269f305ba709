import { useTranslation } from '#core/display/use-translation.ts'
import { AmountDisplay } from '#design/norva/amounts/amount-display.tsx'
import { Trend } from '#design/norva/media/trend.tsx'
import { MissingBalance } from '#renderer/screens/balance/missing-balance.tsx'
import { type ChartHeaderInput, useAnalyticsChartHeader } from './use-analytics-chart-header.ts'

/** The balance now, or at the point under the pointer, and how it has changed until then. */
export function AnalyticsChartHeader(input: ChartHeaderInput) {
  const { t } = useTranslation()
  const header = useAnalyticsChartHeader(input)
  return (
    <div className="flex flex-col gap-4">
      <h2 className="body-2 text-muted">{t('assetDetails.totalBalance')}</h2>
      {header.isAvailable ? (
        <>
          <AmountDisplay
            value={header.balance}
            formatter={header.formatBalance}
            hidden={header.isDiscreet}
            animate={!header.isScrubbing}
            loading={header.isLoading}
          />
          <p className="flex items-center gap-4 body-2 text-muted tabular-nums">
            {!header.isDiscreet && <Trend value={header.percentage} />}
            <span>{header.variationText}</span>
            {!header.isScrubbing && <span>·</span>}
            <span>{header.timeLabel}</span>
          </p>
        </>
      ) : (
        <MissingBalance isAwaited={input.page.isAwaited} />
      )}
    </div>
  )
}
