import { useCallback, useMemo } from 'react'
import { useSelector } from 'react-redux'
import { useAskedAgain } from '#core/async/use-asked-again.ts'
import { AssetCategory, type AssetsDataRequest, assetsDataApi, mergePages } from './assets-data.ts'
import { stablecoinsSelector } from './stablecoins.ts'

type App = {
  /** "zvk" */
  product: string
  version: string
}

/** The currencies of a category. */
export function useCategoryCurrencyIdsQuery(
  { category, product, version }: App & { category: AssetCategory },
  { skip = false }: { skip?: boolean } = {},
) {
  const { currentData, isFetching, isError } = useAskedAgain(
    assetsDataApi.useGetCategoryQuery({ category, product, version }, { skip }),
  )
  const currencyIds = useMemo(
    () =>
      currentData &&
      Object.values(currentData.cryptoAssets).flatMap(asset => Object.values(asset.assetsIds)),
    [currentData],
  )
  return { data: currencyIds, isLoading: isFetching && !currentData, isError }
}

/**
 * All that there are, as they were last told: offline, the list of an earlier start. Empty until they
 * are known.
 */
export function useStablecoins({ product, version, skip = false }: App & { skip?: boolean }) {
  const { list } = useSelector(stablecoinsSelector)
  const { isFetching, isError, refetch } = useAskedAgain(
    assetsDataApi.useGetCategoryQuery(
      { category: AssetCategory.Stablecoins, product, version },
      { skip },
    ),
  )
  const isMissing = list.length === 0
  return {
    stablecoins: list,
    isLoading: isFetching && isMissing,
    isError: isError && isMissing,
    refetch,
  }
}

/** In upper case; empty until they are known. */
export function useStablecoinTickers(options: App & { skip?: boolean }) {
  const { stablecoins, isLoading, isError } = useStablecoins(options)
  const tickers = useMemo(
    () => new Set(stablecoins.map(({ ticker }) => ticker.toUpperCase())),
    [stablecoins],
  )
  return { tickers, isLoading, isError }
}

type PagesOptions = {
  skip?: boolean
  pollingInterval?: number
  skipPollingIfUnfocused?: boolean
}

/** All pages that were fetched so far, as one answer. */
export function useAssetsData({
  skip = false,
  pollingInterval = 0,
  skipPollingIfUnfocused = false,
  ...request
}: AssetsDataRequest & PagesOptions) {
  const query = useAskedAgain(
    assetsDataApi.useGetAssetsPagesInfiniteQuery(request, {
      skip,
      pollingInterval,
      skipPollingIfUnfocused,
    }),
  )
  const { currentData: cached, hasNextPage, isFetching, fetchNextPage } = query
  const data = useMemo(() => cached && mergePages(cached.pages), [cached])
  const loadNext = useCallback(() => {
    if (hasNextPage && !isFetching) fetchNextPage()
  }, [hasNextPage, isFetching, fetchNextPage])
  return {
    data,
    isLoading: isFetching && !query.isFetchingNextPage,
    isError: query.isError,
    error: query.error,
    loadNext,
    refetch: query.refetch,
  }
}

export function useStocksAssetsData(request: Omit<AssetsDataRequest, 'category'> & PagesOptions) {
  return useAssetsData({ ...request, category: AssetCategory.Stocks })
}
