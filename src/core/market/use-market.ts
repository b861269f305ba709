import type { ThunkDispatch, UnknownAction } from '@reduxjs/toolkit'
import { useCallback, useMemo } from 'react'
import { useDispatch } from 'react-redux'
import { useAskedAgain } from '#core/async/use-asked-again.ts'
import { tryPausedServices } from '#core/network/service-pauses.ts'
import {
  type MarketItem,
  type MarketListRequest,
  type MarketRange,
  marketApi,
} from './market-api.ts'
import { type ChartPoint, priceSourceApi } from './price-source-api.ts'

const MINUTE = 60_000
const PRICES_INTERVAL = 3 * MINUTE
const CURRENCIES_INTERVAL = 24 * 60 * MINUTE

type ListOptions = {
  enabled?: boolean
  /** Milliseconds; 0 means no polling. */
  refreshRate?: number
  /** Gives the rows of the request before until there are others. The caller tells them apart. */
  keepsOldRows?: boolean
}

type MarketRootState = { marketApi: ReturnType<typeof marketApi.reducer> }

/** All pages that were fetched so far, as one list. */
export function useMarketList(
  request: MarketListRequest,
  { enabled = true, refreshRate = 0, keepsOldRows = false }: ListOptions = {},
) {
  const { starred, ...rest } = request
  // In one order, so that starring the same coins another way round asks nothing anew.
  const sorted = { ...rest, starred: starred?.toSorted() }
  const query = useAskedAgain(
    marketApi.useGetMarketListInfiniteQuery(sorted, {
      skip: !enabled,
      pollingInterval: refreshRate,
      refetchOnReconnect: true,
    }),
  )
  const dispatch = useDispatch<ThunkDispatch<MarketRootState, unknown, UnknownAction>>()
  const { hasNextPage, isFetching, fetchNextPage, refetch } = query
  const cached = keepsOldRows ? query.data : query.currentData
  const data = useMemo<MarketItem[]>(() => cached?.pages.flat() ?? [], [cached])
  return {
    data,
    isPending: query.isUninitialized || (isFetching && !cached),
    isLoading: isFetching && !cached,
    isError: query.isError,
    isFetching,
    isFetchingNextPage: query.isFetchingNextPage,
    hasNextPage,
    refetch: useCallback(() => {
      tryPausedServices()
      void refetch()
    }, [refetch]),
    fetchNextPage: useCallback(() => {
      if (hasNextPage && !isFetching) fetchNextPage()
    }, [hasNextPage, isFetching, fetchNextPage]),
    resetToFirstPage: () =>
      void dispatch(marketApi.util.updateQueryData('getMarketList', sorted, keepFirstPage)),
  }
}

function keepFirstPage(list: { pages: unknown[]; pageParams: unknown[] }): void {
  list.pages.length = Math.min(list.pages.length, 1)
  list.pageParams.length = list.pages.length
}

type QueryOptions = { skip?: boolean; pollingInterval?: number }

/**
 * `retry` is there when the last try has failed. What came before for the same request stays; `data`
 * of a query would also be that of another one.
 */
type Answer<Data> = { data: Data | undefined; isLoading: boolean; retry?: Retry }
type Retry = (() => void) | undefined

type Query<Data> = {
  currentData?: Data
  isFetching: boolean
  isError: boolean
  error?: object | undefined
  refetch(): unknown
}

function useAnswer<Data>(query: Query<Data>): Answer<Data> {
  const { currentData, isFetching, isError, refetch } = useAskedAgain(query)
  function retry() {
    tryPausedServices()
    refetch()
  }
  return {
    data: currentData,
    isLoading: isFetching && currentData === undefined,
    retry: isError ? retry : undefined,
  }
}

/** Tries again whatever has failed; missing when nothing has. */
export function joinRetries(...retries: Retry[]): Retry {
  const wanted = retries.filter(retry => retry !== undefined)
  if (wanted.length === 0) return undefined
  return () => {
    for (const retry of wanted) retry()
  }
}

export function useMarketCurrencyData(
  request: { id?: string; talisoIds?: string[]; counterCurrency: string },
  { skip = false }: QueryOptions = {},
): Answer<MarketItem> {
  const options = { skip, pollingInterval: PRICES_INTERVAL }
  const answer = useAnswer(marketApi.useGetMarketCurrencyQuery(request, options))
  return { ...answer, data: answer.data ?? undefined }
}

export function useMarketCurrencyChart(
  request: { id: string; counterCurrency: string; range: MarketRange },
  { skip = false, pollingInterval = PRICES_INTERVAL }: QueryOptions = {},
): Answer<ChartPoint[]> {
  return useAnswer(priceSourceApi.useGetChartQuery(request, { skip, pollingInterval }))
}

/** An address has room for so many ids. */
const MOST_CURRENCIES = 100

/** By currency id, how its price has moved over the last 24 hours, in percentage points. */
export function useMarketDayChangesOf(request: {
  currencyIds: readonly string[]
  counterCurrency: string
}): Readonly<Record<string, number>> | undefined {
  const talisoIds = request.currencyIds.slice(0, MOST_CURRENCIES)
  const { counterCurrency } = request
  const options = { skip: talisoIds.length === 0, pollingInterval: PRICES_INTERVAL }
  const query = marketApi.useGetDayChangesQuery({ talisoIds, counterCurrency }, options)
  return useAskedAgain(query).currentData
}

/** The whole market's capitalisation in one currency. */
export function useMarketCounterCurrencies({ counterCurrency }: { counterCurrency: string }) {
  const query = priceSourceApi.useGetWholeMarketQuery(counterCurrency, {
    pollingInterval: PRICES_INTERVAL,
  })
  const { data, isLoading } = useAnswer(query)
  return { data, isLoading, isError: query.isError }
}

export function useSupportedCounterCurrencies() {
  const { data, isError } = useAskedAgain(
    priceSourceApi.useGetSupportedCounterCurrenciesQuery(undefined, {
      pollingInterval: CURRENCIES_INTERVAL,
    }),
  )
  return { supportedCounterCurrencies: data, data, isError }
}
