import { useParams } from 'react-router'
import { APP_VERSION } from '#core/env/app-version.ts'
import { useGetAssetDataQuery } from '#core/market/assets-data.ts'
import type { MarketRange } from '#core/market/market-api.ts'
import { getFirstMetaCurrencyAsset } from '#core/market/meta-assets.ts'
import {
  joinRetries,
  useMarketCurrencyChart,
  useMarketCurrencyData,
} from '#core/market/use-market.ts'
import { useTheme } from '#design/older/kit/theme/theme-providers.tsx'
import { getContrastedCurrencyColor } from '#design/wallet/currency/contrasted-currency-color.ts'
import {
  localeSelector,
  starredMarketCoinsSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useMarketCounterCurrencyResolution } from '../list/use-counter-currency-resolution.ts'
import { marketParamsSelector, setMarketOptions } from '../market.slice.ts'
import { MarketActionsPage, useMarketTradeActions } from '../trade/use-market-trade-actions.ts'
import { useCounterValueUnit } from '../use-counter-value-unit.ts'
import { useToggleFavourite } from '../use-toggle-favourite.ts'

export type MarketCoin = ReturnType<typeof useMarketCoinViewModel>

/** The market whose id the address names. */
export function useMarketCoinViewModel() {
  const { currencyId: id = '' } = useParams()
  const dispatch = useAppDispatch()
  const toggleFavourite = useToggleFavourite()
  const params = useAppSelector(marketParamsSelector)
  const { requestCounterCurrency: counterCurrency, supportedCounterCurrencies } =
    useMarketCounterCurrencyResolution({ counterCurrency: params.counterCurrency || 'usd' })
  const range = params.range || '24h'
  const request = { id, counterCurrency }
  const chart = useMarketCurrencyChart({ ...request, range })
  const market = useMarketCurrencyData(request)
  const { data: currency } = market
  const isStarred = useAppSelector(starredMarketCoinsSelector).includes(currency?.id ?? id)

  return {
    currency,
    isLoadingCurrency: market.isLoading,
    dataChart: chart.data,
    isLoadingDataChart: chart.isLoading,
    retry: joinRetries(market.retry, chart.retry),
    color: useMarketColor(currency?.talisoIds ?? []),
    range,
    changeRange: (range: MarketRange) => void dispatch(setMarketOptions({ range })),
    counterCurrency,
    counterValueUnit: useCounterValueUnit(counterCurrency),
    supportedCounterCurrencies,
    changeCounterCurrency(ticker: string) {
      const isSupported = supportedCounterCurrencies?.includes(ticker.toLowerCase())
      dispatch(setMarketOptions({ counterCurrency: isSupported ? ticker : 'usd' }))
    },
    locale: useAppSelector(localeSelector),
    isStarred,
    toggleStar: () => currency && toggleFavourite(currency.id, isStarred),
    ...useMarketTradeActions({ currency, page: MarketActionsPage.MarketCoin }),
  }
}

/** That of the currency behind the market, once it is known. */
function useMarketColor(currencyIds: string[]): string {
  const { colors } = useTheme()
  const { currentData: data } = useGetAssetDataQuery(
    {
      currencyIds,
      product: 'zvk',
      version: APP_VERSION,
      isStaging: false,
      includeTestNetworks: false,
    },
    { skip: currencyIds.length === 0 },
  )
  const currency = data && getFirstMetaCurrencyAsset(data)
  return currency
    ? getContrastedCurrencyColor(currency, colors.background.main)
    : colors.primary.c80
}
