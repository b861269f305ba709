import { useState } from 'react'
import { useLocation, useParams } from 'react-router'
import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import type { DistributionItem } from '#core/portfolio/distribution.ts'
import { useAssetDistribution } from '#renderer/screens/balance/use-asset-distribution.ts'
import type { AssetRange } from './asset-ranges.ts'
import { findDistributionItem, readMarketHint } from './resolve-asset.ts'
import { type AssetMarketData, useAssetMarketData } from './use-asset-market-data.ts'

/** An asset from both sides: what the user holds of it, and what the market says. Either may lack. */
export type AssetDetail = {
  distributionItem: DistributionItem | undefined
  isDistributionLoading: boolean
  marketData: AssetMarketData
  talisoCurrency: CryptoOrTokenCurrency | undefined
  talisoIds: string[]
  displayName: string
  /** In upper case. */
  displayTicker: string
  /** For the icon and for events. */
  talisoId: string | undefined
  selectedRange: AssetRange
  onRangeChange(range: AssetRange): void
}

/** Nothing for an asset that neither side knows. */
export function useAssetDetailViewModel(): AssetDetail | undefined {
  const assetId = useParams()['*'] ?? ''
  const { state } = useLocation()
  const hint = readMarketHint(state)
  const [selectedRange, onRangeChange] = useState<AssetRange>('1d')

  const distribution = useAssetDistribution({ showEmptyAccounts: true, groupBy: 'asset' })
  const distributionItem = findDistributionItem(distribution.list, assetId, hint)
  const marketData = useAssetMarketData(assetId, hint)

  const talisoCurrency =
    distributionItem?.currency ??
    marketData.currency ??
    findCryptoCurrencyById(assetId.toLowerCase())
  const coin = marketData.marketCurrencyData ?? hint
  const isLoading = distribution.isLoading || marketData.isLoading
  const isKnown = Boolean(talisoCurrency || coin)
  if (!isKnown && !isLoading && !marketData.retry) return undefined
  return {
    distributionItem,
    isDistributionLoading: distribution.isLoading,
    marketData,
    talisoCurrency,
    talisoIds: marketData.talisoIds.length ? marketData.talisoIds : idsOf(talisoCurrency),
    displayName: talisoCurrency?.name ?? coin?.name ?? '',
    displayTicker: (talisoCurrency?.ticker ?? coin?.ticker ?? '').toUpperCase(),
    talisoId: talisoCurrency?.id ?? coin?.talisoIds[0],
    selectedRange,
    onRangeChange,
  }
}

function idsOf(currency: CryptoOrTokenCurrency | undefined): string[] {
  return currency ? [currency.id] : []
}
