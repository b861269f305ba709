import { useMemo } from 'react'
import { useAskedAgain } from '#core/async/use-asked-again.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { APP_VERSION } from '#core/env/app-version.ts'
import { useGetAssetDataQuery } from '#core/market/assets-data.ts'
import type { MarketItem } from '#core/market/market-api.ts'
import { getFirstMetaCurrencyAsset } from '#core/market/meta-assets.ts'
import { useMarketCurrencyData } from '#core/market/use-market.ts'
import { useMarketCounterCurrencyResolution } from '#renderer/screens/market/list/use-counter-currency-resolution.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { type MarketHint, toMarketRequest } from './resolve-asset.ts'

export type AssetMarketData = {
  marketCurrencyData: MarketItem | undefined
  marketId: string | undefined
  /** What the market's prices are in. */
  counterCurrency: string
  /** The wallet's own currency behind the market. */
  currency: CryptoOrTokenCurrency | undefined
  /** All of them, over all networks. */
  talisoIds: string[]
  isLoading: boolean
  /** There when the market could not be reached. */
  retry?: (() => void) | undefined
}

export function useAssetMarketData(assetId: string, hint: MarketHint | undefined): AssetMarketData {
  const money = useAppSelector(counterValueCurrencySelector)
  const { requestCounterCurrency: counterCurrency } = useMarketCounterCurrencyResolution({
    counterCurrency: money.ticker,
  })
  const market = useMarketCurrencyData({ ...toMarketRequest(assetId, hint), counterCurrency })
  const currencyIds = market.data?.talisoIds ?? hint?.talisoIds ?? []
  const assets = useAskedAgain(
    useGetAssetDataQuery(
      { currencyIds, product: 'zvk', version: APP_VERSION },
      { skip: currencyIds.length === 0 },
    ),
  )
  const { currentData: data } = assets
  const currency = useMemo(() => data && getFirstMetaCurrencyAsset(data), [data])
  return {
    marketCurrencyData: market.data,
    marketId: market.data?.id ?? hint?.id,
    counterCurrency,
    currency,
    talisoIds: currencyIds,
    isLoading: market.isLoading || (assets.isFetching && !data),
    retry: market.retry,
  }
}
