import { createApi } from '@reduxjs/toolkit/query/react'
import type { z } from 'zod'
import { getEnv } from '#core/env/env.ts'
import { network } from '#core/network/network.ts'
import { networkBaseQuery } from '#core/network/network-base-query.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import {
  countervaluesPaths,
  type HistoricalRatesQuery,
  historicalRatesSchema,
  type SpotPrices,
  spotPricesSchema,
  supportedListSchema,
} from './countervalues-protocol.ts'

/** Screens add their own endpoints to it. */
export const countervaluesApi = createApi({
  reducerPath: 'countervaluesApi',
  baseQuery: networkBaseQuery(() => getEnv('TALISO_COUNTERVALUES_API')),
  tagTypes: ['SupportedFiats'],
  endpoints: build => ({
    getUsdRate: build.query<number, string>({
      query: fiatTicker => ({
        url: countervaluesPaths.spotPrices,
        params: { to: fiatTicker.toUpperCase(), froms: 'USD' },
        schema: spotPricesSchema,
      }),
      transformResponse: (prices: SpotPrices, _meta, fiatTicker) => {
        if (prices.USD === undefined) throw new Error(`no rate from USD to ${fiatTicker}`)
        return prices.USD
      },
    }),
  }),
})

export const countervaluesHttpClient = {
  fetchSpotPrices(froms: string[], to: string): Promise<SpotPrices> {
    return read(countervaluesPaths.spotPrices, { to, froms: froms.join(',') }, spotPricesSchema)
  },

  /** Ids of the currencies that have prices. */
  fetchSupportedCryptos(): Promise<string[]> {
    return read(countervaluesPaths.supportedCryptos, {}, supportedListSchema)
  },

  async fetchHistoricalRates(
    granularity: 'daily' | 'hourly',
    query: HistoricalRatesQuery,
  ): Promise<Record<string, number>> {
    const path = countervaluesPaths[granularity === 'daily' ? 'dailyRates' : 'hourlyRates']
    return (await read(path, query, historicalRatesSchema)).rates
  },
}

async function read<T>(
  path: string,
  params: Record<string, string>,
  schema: z.ZodType<T>,
): Promise<T> {
  const { data } = await network({
    url: serviceUrl(getEnv('TALISO_COUNTERVALUES_API'), path),
    params,
  })
  return schema.parse(data)
}
