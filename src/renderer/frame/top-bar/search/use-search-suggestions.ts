import { useMemo } from 'react'
import { useUsdToFiatRate } from '#core/countervalues/use-usd-rate.ts'
import { APP_VERSION } from '#core/env/app-version.ts'
import type { AssetsData } from '#core/market/assets-data.ts'
import { useAssetsData, useStocksAssetsData } from '#core/market/use-asset-categories.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { buildMarketCryptoList } from './market-crypto-list.ts'

export const MOST_CRYPTOS = 3
export const MOST_STOCKS = 20

export function useSearchSuggestions({ skip }: { skip: boolean }) {
  const fiat = useAppSelector(counterValueCurrencySelector).ticker
  const { rate, status } = useUsdToFiatRate(fiat, { skip })
  const request = { product: 'zvk', version: APP_VERSION, skip }
  const cryptos = useAssetsData(request)
  const stocks = useStocksAssetsData(request)
  const isRateLoading = status === 'loading'
  return {
    cryptos: {
      data: useRows(cryptos.data, rate, MOST_CRYPTOS),
      isLoading: cryptos.isLoading || isRateLoading,
    },
    stocks: {
      data: useRows(stocks.data, rate, MOST_STOCKS),
      isLoading: stocks.isLoading,
    },
  }
}

function useRows(data: AssetsData | undefined, rate: number | null, limit: number) {
  return useMemo(
    // Without a rate there are no prices: those in dollars would pass for the user's currency.
    () => buildMarketCryptoList(data, rate ?? Number.NaN).slice(0, limit),
    [data, rate, limit],
  )
}
