import { useMemo } from 'react'
import { APP_VERSION } from '#core/env/app-version.ts'
import { useStablecoinTickers } from '#core/market/use-asset-categories.ts'
import { useMarketList } from '#core/market/use-market.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { MarketBanner } from './market-banner.tsx'
import { toTrendingAsset } from './trending-asset.ts'

const SHOWN_MARKETS = 10
const REFRESH_EVERY = 3 * 60_000

/** The largest markets: what moves them moves the user's balance. */
export function PortfolioMarketBanner() {
  const counterCurrency = useAppSelector(counterValueCurrencySelector).ticker
  const { data, isPending, isError } = useMarketList(
    { counterCurrency, kovaCompatible: true },
    { refreshRate: REFRESH_EVERY },
  )
  const { tickers: stablecoins } = useStablecoinTickers({ product: 'zvk', version: APP_VERSION })
  const items = useMemo(
    () =>
      data
        // Their prices tell nothing.
        .filter(({ ticker }) => !stablecoins.has(ticker.toUpperCase()))
        .slice(0, SHOWN_MARKETS)
        .map(toTrendingAsset),
    [data, stablecoins],
  )
  return <MarketBanner items={items} isLoading={isPending} isError={isError && !items.length} />
}
