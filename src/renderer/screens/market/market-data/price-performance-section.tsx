import { formatMarketNumber, roundMarketPrice } from '#core/display/market-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { MarketBlock } from './market-block.tsx'
import type { MarketDataProps } from './market-data-props.ts'
import { describeDistance, describeRecordDate } from './price-record.ts'

export function PricePerformanceSection({ market, unit, locale }: MarketDataProps) {
  const { t } = useTranslation()
  const { price, ath, athDate, atl, atlDate } = market
  const records = [
    { labelKey: 'market.detailsPage.allTimeHigh', value: ath, date: athDate },
    { labelKey: 'market.detailsPage.allTimeLow', value: atl, date: atlDate },
  ]
  return (
    <MarketBlock title={t('assetDetails.pricePerformance')}>
      {records.map(({ labelKey, value, date }) => (
        <div key={labelKey} className="flex items-center justify-between gap-12 py-8">
          <div className="flex min-w-0 flex-col gap-4">
            <span className="body-2 text-muted">{t(labelKey)}</span>
            <span className="body-3 text-muted">{describeRecordDate(date, locale)}</span>
          </div>
          <div className="flex shrink-0 flex-col items-end gap-4 tabular-nums">
            <span className="body-2-semi-bold text-base">
              {formatMarketNumber({ value: value && roundMarketPrice(value), unit, locale })}
            </span>
            <span className="body-3 text-muted">{describeDistance(price, value, locale)}</span>
          </div>
        </div>
      ))}
      <p className="mt-auto py-8 body-3 text-muted">{t('assetDetails.marketStatsDisclaimer')}</p>
    </MarketBlock>
  )
}
