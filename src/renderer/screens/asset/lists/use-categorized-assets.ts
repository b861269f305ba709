import { useMemo } from 'react'
import { APP_VERSION } from '#core/env/app-version.ts'
import { useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import { AssetCategory } from '#core/market/assets-data.ts'
import {
  useCategoryCurrencyIdsQuery,
  useStablecoinTickers,
} from '#core/market/use-asset-categories.ts'
import type { DistributionItem } from '#core/portfolio/distribution.ts'
import { useAssetDistribution } from '#renderer/screens/balance/use-asset-distribution.ts'
import { blacklistedTokenIdsSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { AssetEntry } from './asset-entry.ts'
import type { AssetsCategory } from './assets-path.ts'

const app = { product: 'zvk', version: APP_VERSION }

/** What the user holds, as the lists of the newer layout show it. */
export function useCategorizedAssets() {
  const flags = useWallet40Flags('desktop')
  const distribution = useAssetDistribution({
    showEmptyAccounts: true,
    groupBy: flags.shouldDisplayAggregatedAssets ? 'asset' : undefined,
  })
  const stablecoins = useStablecoinTickers(app)
  const stocks = useCategoryCurrencyIdsQuery(
    { ...app, category: AssetCategory.Stocks },
    { skip: !flags.shouldDisplayAssetDiscoverability },
  )
  const hiddenIds = useAppSelector(blacklistedTokenIdsSelector)
  const categorizedAssets = useMemo(
    () =>
      categorizeAssets(distribution.list, {
        hiddenIds,
        stablecoinTickers: stablecoins.tickers,
        stockIds: stocks.data ?? [],
      }),
    [distribution.list, hiddenIds, stablecoins.tickers, stocks.data],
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
  hiddenIds: readonly string[]
  /** In upper case. */
  stablecoinTickers: ReadonlySet<string>
  stockIds: readonly string[]
}

/** Without an answer of the services, everything counts as a crypto. */
export function categorizeAssets(
  items: readonly DistributionItem[],
  { hiddenIds, stablecoinTickers, stockIds }: Sorting,
): Record<AssetsCategory, AssetEntry[]> {
  const [hidden, stocks] = [new Set(hiddenIds), new Set(stockIds)]
  const assets: Record<AssetsCategory, AssetEntry[]> = { cryptos: [], stablecoins: [], stocks: [] }
  for (const item of items) {
    const { id, ticker } = item.currency
    if (hidden.has(id)) continue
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
