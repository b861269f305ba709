import { useMemo } from 'react'
import { APP_VERSION } from '#core/env/app-version.ts'
import { useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import { AssetCategory } from '#core/market/assets-data.ts'
import {
  useCategoryCurrencyIdsQuery,
  useStablecoinTickers,
} from '#core/market/use-asset-categories.ts'
import type { DistributionItem } from '#core/portfolio/distribution.ts'
import { useShownDistribution } from '#renderer/screens/balance/use-asset-distribution.ts'
import type { AssetEntry } from './asset-entry.ts'
import type { AssetsCategory } from './assets-path.ts'

const app = { product: 'zvk', version: APP_VERSION }

/** What the user holds, as the lists of the newer layout show it. */
export function useCategorizedAssets() {
  const flags = useWallet40Flags('desktop')
  const distribution = useShownDistribution({
    showEmptyAccounts: true,
    groupBy: flags.shouldDisplayAggregatedAssets ? 'asset' : undefined,
  })
  const stablecoins = useStablecoinTickers(app)
  const stocks = useCategoryCurrencyIdsQuery(
    { ...app, category: AssetCategory.Stocks },
    { skip: !flags.shouldDisplayAssetDiscoverability },
  )
  const categorizedAssets = useMemo(
    () =>
      categorizeAssets(distribution.list, {
        stablecoinTickers: stablecoins.tickers,
        stockIds: stocks.data ?? [],
      }),
    [distribution.list, stablecoins.tickers, stocks.data],
  )
  return {
    categorizedAssets,
    isLoadingStablecoinTickers: stablecoins.isLoading || distribution.isLoading,
    isStablecoinTickersError: stablecoins.isError,
    stablecoinTickers: stablecoins.tickers,
    isLoadingStocks: stocks.isLoading || distribution.isLoading,
    isStocksError: stocks.isError,
  }
}

type Sorting = {
  /** In upper case. */
  stablecoinTickers: ReadonlySet<string>
  stockIds: readonly string[]
}

/** Without an answer of the services, everything counts as a crypto. */
export function categorizeAssets(
  items: readonly DistributionItem[],
  { stablecoinTickers, stockIds }: Sorting,
): Record<AssetsCategory, AssetEntry[]> {
  const stocks = new Set(stockIds)
  const assets: Record<AssetsCategory, AssetEntry[]> = { cryptos: [], stablecoins: [], stocks: [] }
  for (const item of items) {
    const { id, ticker } = item.currency
    const isStablecoin = stablecoinTickers.has(ticker.toUpperCase())
    const category = isStablecoin ? 'stablecoins' : stocks.has(id) ? 'stocks' : 'cryptos'
    assets[category].push(toEntry(item))
  }
  return assets
}

function toEntry({ currency, marketId, ...item }: DistributionItem): AssetEntry {
  return {
    currency,
    marketId,
    balance: item.amount,
    value: item.countervalue ?? 0,
    distribution: item.distribution,
    accounts: item.accounts,
    isPlaceholder: false,
  }
}
