import { MarketBlockSkeleton } from '#renderer/screens/market/market-data/market-block.tsx'
import { MarketStatsSection } from '#renderer/screens/market/market-data/market-stats-section.tsx'
import { PricePerformanceSection } from '#renderer/screens/market/market-data/price-performance-section.tsx'
import { useCounterValueUnit } from '#renderer/screens/market/use-counter-value-unit.ts'
import { localeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { AssetDetail } from '../use-asset-detail-view-model.ts'

const STATS = 5
const RECORDS = 3

export function AssetMarketDataSection({ asset }: { asset: AssetDetail }) {
  const locale = useAppSelector(localeSelector)
  const { marketData, isDistributionLoading, talisoCurrency, talisoId } = asset
  const unit = useCounterValueUnit(marketData.counterCurrency)
  const { marketCurrencyData: market } = marketData
  if (!market) {
    if (!marketData.isLoading && !isDistributionLoading) return null
    return (
      <div className="grid grid-cols-2 gap-24">
        <MarketBlockSkeleton rowCount={STATS} />
        <MarketBlockSkeleton rowCount={RECORDS} />
      </div>
    )
  }
  const shared = { market, unit, locale, currencyId: talisoCurrency?.id ?? talisoId }
  return (
    <div className="grid grid-cols-2 gap-24">
      <MarketStatsSection {...shared} />
      <PricePerformanceSection {...shared} />
    </div>
  )
}
