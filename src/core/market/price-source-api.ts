import { createApi } from '@reduxjs/toolkit/query/react'
import { getEnv } from '#core/env/env.ts'
import { networkBaseQuery } from '#core/network/network-base-query.ts'
import type { MarketRange } from './market-item.ts'
import {
  chartSchema,
  counterCurrenciesSchema,
  priceSourcePaths,
  wholeMarketSchema,
} from './market-protocol.ts'

/** `time` is in milliseconds. */
export type ChartPoint = { time: number; value: number }
export type WholeMarket = { marketCap: number; changePercentage24h: number }

const daysOfRange: Record<MarketRange, number> = {
  '1h': 0.04,
  '24h': 1,
  '7d': 7,
  '30d': 30,
  '6m': 180,
  '1y': 365,
}

/** The public source of prices, market charts and figures of the whole market. */
export const priceSourceApi = createApi({
  reducerPath: 'priceSourceApi',
  baseQuery: networkBaseQuery(() => getEnv('COINGECKO_API_URL')),
  endpoints: build => ({
    /** Lower-case codes. */
    getSupportedCounterCurrencies: build.query<string[], void>({
      query: () => ({ url: priceSourcePaths.counterCurrencies, schema: counterCurrenciesSchema }),
    }),

    getWholeMarket: build.query<WholeMarket, string>({
      query: () => ({ url: priceSourcePaths.wholeMarket, schema: wholeMarketSchema }),
      transformResponse: (
        { data }: ReturnType<typeof wholeMarketSchema.parse>,
        _meta,
        currency,
      ) => {
        const marketCap = data.total_market_cap[currency.toLowerCase()]
        if (marketCap === undefined) throw new Error(`no market capitalisation in ${currency}`)
        return { marketCap, changePercentage24h: data.market_cap_change_percentage_24h_usd }
      },
    }),

    getChart: build.query<
      ChartPoint[],
      { id: string; counterCurrency: string; range: MarketRange }
    >({
      query: ({ id, counterCurrency, range }) => ({
        url: priceSourcePaths.chart(id),
        params: { vs_currency: counterCurrency.toLowerCase(), days: daysOfRange[range] },
        schema: chartSchema,
      }),
      transformResponse: ({ prices }: ReturnType<typeof chartSchema.parse>) =>
        prices.map(([time, value]) => ({ time, value })),
    }),
  }),
})
