import { createApi } from '@reduxjs/toolkit/query/react'
import { getEnv } from '#core/env/env.ts'
import { networkBaseQuery } from '#core/network/network-base-query.ts'
import { type MarketItem, type MarketRange, toMarketItem } from './market-item.ts'
import {
  altSeasonSchema,
  type FearAndGreedResponse,
  fearAndGreedSchema,
  type MARKET_SORTS,
  type MarketRecord,
  type MarketsQuery,
  marketListSchema,
  marketPaths,
} from './market-protocol.ts'

export type { MarketItem, MarketRange } from './market-item.ts'

export const MarketSortOrder = {
  MarketCapDesc: 'desc',
  MarketCapAsc: 'asc',
  VolumeDesc: 'volume-desc',
  VolumeAsc: 'volume-asc',
  topLosers: 'topLosers',
  topGainers: 'topGainers',
} as const
export type MarketSortOrder = (typeof MarketSortOrder)[keyof typeof MarketSortOrder]

/** The service counts market caps by rank: the first rank is the largest. */
const sorts: Record<MarketSortOrder, (typeof MARKET_SORTS)[number]> = {
  desc: 'market-cap-rank',
  asc: 'market-cap-rank-desc',
  'volume-desc': 'volume-desc',
  'volume-asc': 'volume',
  topLosers: 'negative-price-change',
  topGainers: 'positive-price-change',
}

export type MarketListRequest = {
  counterCurrency: string
  limit?: number
  order?: MarketSortOrder
  range?: MarketRange
  /** Ignored below two characters. */
  search?: string
  /** Market ids, to list only these. */
  starred?: string[]
  /** Only markets of currencies that the wallet can hold. */
  kovaCompatible?: boolean
  categories?: string[]
}

const MARKET_PAGE_SIZE = 20
/** Odd entries of a page are left out, and the list goes on all the same. */
const FULL_ENOUGH = 0.9

export const marketApi = createApi({
  reducerPath: 'marketApi',
  baseQuery: networkBaseQuery(() => getEnv('TALISO_COUNTERVALUES_API')),
  endpoints: build => ({
    getMarketList: build.infiniteQuery<MarketItem[], MarketListRequest, number>({
      infiniteQueryOptions: {
        initialPageParam: 1,
        getNextPageParam: (lastPage, _pages, page, _params, { limit = MARKET_PAGE_SIZE }) =>
          lastPage.length < FULL_ENOUGH * limit ? undefined : page + 1,
      },
      query: ({ queryArg, pageParam }) => ({
        url: marketPaths.markets,
        params: toMarketsQuery(queryArg, pageParam),
        schema: marketListSchema,
      }),
      transformResponse: toMarketItems,
    }),

    getMarketCurrency: build.query<
      MarketItem | null,
      { id?: string; talisoIds?: string[]; counterCurrency: string }
    >({
      query: ({ id, talisoIds, counterCurrency }) => ({
        url: marketPaths.markets,
        params: {
          to: counterCurrency.toLowerCase(),
          pageSize: 1,
          ...(id ? { ids: id } : { talisoIds: talisoIds?.join(',') }),
        } satisfies MarketsQuery,
        schema: marketListSchema,
      }),
      transformResponse: (records: MarketRecord[]) => toMarketItems(records)[0] ?? null,
    }),

    getDayChanges: build.query<
      Record<string, number>,
      { talisoIds: string[]; counterCurrency: string }
    >({
      query: ({ talisoIds, counterCurrency }) => ({
        url: marketPaths.markets,
        params: {
          to: counterCurrency.toLowerCase(),
          pageSize: talisoIds.length,
          talisoIds: talisoIds.join(','),
        } satisfies MarketsQuery,
        schema: marketListSchema,
      }),
      transformResponse: listDayChanges,
    }),

    getAltSeasonIndex: build.query<{ value: number }, void>({
      query: () => ({ url: marketPaths.altSeasonIndex, schema: altSeasonSchema }),
    }),

    getFearAndGreedIndex: build.query<FearAndGreedResponse, void>({
      query: () => ({ url: marketPaths.fearAndGreedIndex, schema: fearAndGreedSchema }),
    }),
  }),
})

export const { getMarketList } = marketApi.endpoints
export const { useGetAltSeasonIndexQuery, useGetFearAndGreedIndexQuery } = marketApi

function toMarketsQuery(request: MarketListRequest, page: number): MarketsQuery {
  const { search = '', starred = [], categories = [], order = 'desc' } = request
  return {
    to: request.counterCurrency.toLowerCase(),
    sort: sorts[order],
    range: request.range,
    page,
    pageSize: request.limit ?? MARKET_PAGE_SIZE,
    filter: search.length >= 2 ? search : undefined,
    ids: joined(starred),
    categories: joined(categories),
    supported: request.kovaCompatible || undefined,
  }
}

function joined(list: string[]): string | undefined {
  return list.length ? list.join(',') : undefined
}

function listDayChanges(records: MarketRecord[]): Record<string, number> {
  return Object.fromEntries(
    records.flatMap(({ talisoIds, priceChangePercentage24h: change }) =>
      typeof change === 'number' ? talisoIds.map(id => [id, change]) : [],
    ),
  )
}

function toMarketItems(records: MarketRecord[]): MarketItem[] {
  return records.map(toMarketItem)
}
