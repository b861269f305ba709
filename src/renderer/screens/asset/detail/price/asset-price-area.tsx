import type { ReactNode } from 'react'
import { MarketFailureBanner } from '#renderer/screens/market/market-failure-banner.tsx'
import type { AssetDetail } from '../use-asset-detail-view-model.ts'
import { AssetChartSection } from './asset-chart-section.tsx'
import { AssetMarketPriceView } from './asset-market-price-view.tsx'
import { useAssetPrice } from './use-asset-price.ts'

/** The price follows the pointer over the chart; what stands between the two is not drawn anew. */
export function AssetPriceArea({ asset, children }: { asset: AssetDetail; children: ReactNode }) {
  const price = useAssetPrice(asset)
  return (
    <>
      {price.retry && <MarketFailureBanner onRetry={price.retry} />}
      <AssetMarketPriceView {...price} />
      {children}
      <AssetChartSection asset={asset} price={price} />
    </>
  )
}
