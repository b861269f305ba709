import type { ThunkDispatch, UnknownAction } from '@reduxjs/toolkit'
import { useCallback, useMemo } from 'react'
import { useDispatch } from 'react-redux'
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
}

type MarketRootState = { marketApi: ReturnType<typeof marketApi.reducer> }

/** All pages that were fetched so far, as one list. */
export function useMarketList(
  request: MarketListRequest,
  { enabled = true, refreshRate = 0 }: ListOptions = {},
) {
  const { starred, ...rest } = request
  // In one order, so that starring the same coins another way round asks nothing anew.
  const sorted = { ...rest, starred: starred?.toSorted() }
  const query = marketApi.useGetMarketListInfiniteQuery(sorted, {
    skip: !enabled,
    pollingInterval: refreshRate,
    refetchOnReconnect: true,
  })
  const dispatch = useDispatch<ThunkDispatch<MarketRootState, unknown, UnknownAction>>()
  const { data: cached, hasNextPage, isFetching, fetchNextPage, refetch } = query
  const data = useMemo<MarketItem[]>(() => cached?.pages.flat() ?? [], [cached])
  return {
    data,
    isPending: query.isUninitialized || query.isLoading,
    isLoading: query.isLoading,
    isError: query.isError,
    isFetching,
    isFetchingNextPage: query.isFetchingNextPage,
    hasNextPage,
    refetch,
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

/** `retry` is there when the last try has failed. Whatever came before stays. */
type Answer<Data> = { data: Data | undefined; isLoading: boolean; retry?: Retry }
type Retry = (() => void) | undefined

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
  const { data, isLoading, isError, refetch } = marketApi.useGetMarketCurrencyQuery(request, {
    skip,
    pollingInterval: PRICES_INTERVAL,
  })
  return { data: data ?? undefined, isLoading, retry: isError ? refetch : undefined }
}

export function useMarketCurrencyChart(
  request: { id: string; counterCurrency: string; range: MarketRange },
  { skip = false, pollingInterval = PRICES_INTERVAL }: QueryOptions = {},
): Answer<ChartPoint[]> {
  const options = { skip, pollingInterval }
  const { data, isLoading, isError, refetch } = priceSourceApi.useGetChartQuery(request, options)
  return { data, isLoading, retry: isError ? refetch : undefined }
}

/** The whole market's capitalisation in one currency. */
export function useMarketCounterCurrencies({ counterCurrency }: { counterCurrency: string }) {
  const { data, isLoading, isError } = priceSourceApi.useGetWholeMarketQuery(counterCurrency, {
    pollingInterval: PRICES_INTERVAL,
  })
  return { data, isLoading, isError }
}

export function useSupportedCounterCurrencies() {
  const { data, isError } = priceSourceApi.useGetSupportedCounterCurrenciesQuery(undefined, {
    pollingInterval: CURRENCIES_INTERVAL,
  })
  return { supportedCounterCurrencies: data, data, isError }
}
