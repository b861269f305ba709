import { createSelector } from '@reduxjs/toolkit'
import { createApi } from '@reduxjs/toolkit/query/react'
import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { getEnv } from '#core/env/env.ts'
import { networkBaseQuery, type ServiceRequest } from '#core/network/network-base-query.ts'
import {
  type AssetsDataAnswer,
  type AssetsDataQuery,
  assetsDataPath,
  assetsDataSchema,
} from './market-protocol.ts'

export const AssetCategory = { Stablecoins: 'stablecoins', Stocks: 'stocks' } as const
export type AssetCategory = (typeof AssetCategory)[keyof typeof AssetCategory]

/** Assets as people know them, each with the currencies that represent it on its networks. */
export type AssetsData = Omit<AssetsDataAnswer, 'cryptoOrTokenCurrencies'> & {
  cryptoOrTokenCurrencies: Record<string, CryptoOrTokenCurrency>
}

export type AssetsDataRequest = Omit<AssetsDataQuery, 'cursor' | 'currencyIds' | 'pageSize'> & {
  currencyIds?: string[]
  isStaging?: boolean
}

const services = {
  live: networkBaseQuery(() => getEnv('ASSETS_DATA_API')),
  staging: networkBaseQuery(() => getEnv('ASSETS_DATA_API_STAGING')),
}

type AssetsRequest = ServiceRequest & { isStaging?: boolean }

/** A category has a few hundred assets; a service that never ends must not keep the wallet busy. */
const MOST_PAGES = 50

export const assetsDataApi = createApi({
  reducerPath: 'assetsDataApi',
  baseQuery: ({ isStaging, ...request }: AssetsRequest, api, options: object) =>
    services[isStaging ? 'staging' : 'live'](request, api, options),
  endpoints: build => ({
    /** The assets of some currencies, all at once. */
    getAssetData: build.query<AssetsData, AssetsDataRequest>({
      query: request => toServiceRequest(request, undefined, request.currencyIds?.length),
      transformResponse: toAssetsData,
    }),

    getAssetsPages: build.infiniteQuery<AssetsData, AssetsDataRequest, string | undefined>({
      infiniteQueryOptions: {
        initialPageParam: undefined,
        getNextPageParam: ({ pagination }) => pagination.nextCursor ?? undefined,
      },
      query: ({ queryArg, pageParam }) => toServiceRequest(queryArg, pageParam),
      transformResponse: toAssetsData,
    }),

    /** Every asset of a category. */
    getCategory: build.query<
      AssetsData,
      { category: AssetCategory; product: string; version: string }
    >({
      async queryFn(request, _api, _options, fetchPage) {
        const pages: AssetsData[] = []
        let cursor: string | undefined
        do {
          const { data, error } = await fetchPage(toServiceRequest(request, cursor))
          if (error) return { error }
          const page = toAssetsData(data as AssetsDataAnswer)
          pages.push(page)
          cursor = page.pagination.nextCursor ?? undefined
        } while (cursor && pages.length < MOST_PAGES)
        return { data: mergePages(pages) }
      },
    }),
  }),
})

export const { useGetAssetDataQuery } = assetsDataApi

export function mergePages(pages: AssetsData[]): AssetsData {
  const merge = <Key extends keyof AssetsData>(key: Key): AssetsData[Key] =>
    Object.assign({}, ...pages.map(page => page[key]))
  return {
    cryptoAssets: merge('cryptoAssets'),
    networks: merge('networks'),
    cryptoOrTokenCurrencies: merge('cryptoOrTokenCurrencies'),
    interestRates: merge('interestRates'),
    markets: merge('markets'),
    currenciesOrder: {
      ...merge('currenciesOrder'),
      metaCurrencyIds: pages.flatMap(page => page.currenciesOrder.metaCurrencyIds),
    },
    pagination: merge('pagination'),
  }
}

type RootState = { [assetsDataApi.reducerPath]: ReturnType<typeof assetsDataApi.reducer> }

/** By currency id, from all answers that the store holds. */
export const selectInterestRates = createSelector(
  (state: RootState) => state.assetsDataApi.queries,
  (queries): AssetsData['interestRates'] =>
    Object.assign({}, ...Object.values(queries).map(query => interestRatesOf(query?.data))),
)

function interestRatesOf(answer: unknown): AssetsData['interestRates'] {
  const { pages, interestRates } = (answer ?? {}) as Partial<AssetsData> & { pages?: AssetsData[] }
  return pages ? mergePages(pages).interestRates : (interestRates ?? {})
}

function toServiceRequest(
  { isStaging, currencyIds, ...query }: AssetsDataRequest,
  cursor?: string,
  pageSize?: number,
): AssetsRequest {
  return {
    url: assetsDataPath,
    params: { ...query, currencyIds: currencyIds?.join(','), cursor, pageSize },
    schema: assetsDataSchema,
    isStaging,
  }
}

/** Coins come from the wallet's own table; the ones that it lacks are left out. */
function toAssetsData(answer: AssetsDataAnswer): AssetsData {
  const currencies = Object.entries(answer.cryptoOrTokenCurrencies).flatMap(([id, currency]) => {
    const known = currency.type === 'TokenCurrency' ? currency : findCryptoCurrencyById(id)
    return known ? [[id, known] as const] : []
  })
  return {
    ...answer,
    cryptoOrTokenCurrencies: Object.fromEntries(currencies),
    markets: { ...marketsByCurrency(answer), ...answer.markets },
  }
}

/** Some screens know only the currency, not the asset that it stands for. */
function marketsByCurrency({ cryptoAssets, markets }: AssetsDataAnswer) {
  return Object.fromEntries(
    Object.values(cryptoAssets).flatMap(({ id, assetsIds }) =>
      Object.values(assetsIds).map(currencyId => [currencyId, markets[id] ?? {}]),
    ),
  )
}
