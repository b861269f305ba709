import { useMemo, useState } from 'react'
import { track } from '#core/analytics/track.ts'
import type { MarketListRequest } from '#core/market/market-api.ts'
import { useMarketList } from '#core/market/use-market.ts'
import { starredMarketCoinsSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import {
  type MarketParams,
  marketCategorySelector,
  marketParamsSelector,
  setMarketCategory,
  setMarketOptions,
} from '../market.slice.ts'
import { useToggleFavourite } from '../use-toggle-favourite.ts'
import { FAVOURITES, parseMarketCategory, toServiceCategories } from './market-categories.ts'
import { getSortDirection, type SortableColumn, toggleOrder } from './sorting.ts'
import { useMarketCounterCurrencyResolution } from './use-counter-currency-resolution.ts'

const REFRESH_EVERY = 3 * 60_000
/** The service takes no shorter text. */
const SHORTEST_SEARCH = 2

export type MarketListPage = ReturnType<typeof useMarketListPage>

/** The market list with everything that the user can ask of it. */
export function useMarketListPage() {
  const dispatch = useAppDispatch()
  const params = useAppSelector(marketParamsSelector)
  const category = parseMarketCategory(useAppSelector(marketCategorySelector))
  const starredIds = useAppSelector(starredMarketCoinsSelector)
  const starred = useMemo(() => new Set(starredIds), [starredIds])
  const money = useMarketCounterCurrencyResolution({ counterCurrency: params.counterCurrency })

  const showsFavourites = category === FAVOURITES
  const hasNoFavourites = showsFavourites && starred.size === 0
  const wanted = {
    counterCurrency: money.requestCounterCurrency,
    limit: params.limit,
    order: params.order,
    range: params.range,
    search: params.search.length < SHORTEST_SEARCH ? '' : params.search,
    kovaCompatible: params.kovaCompatible,
    categories: toServiceCategories(category),
  }
  const list = useMarketList(
    { ...wanted, starred: showsFavourites ? starredIds : params.starred },
    {
      enabled: !money.isResolutionLoading && !hasNoFavourites,
      refreshRate: REFRESH_EVERY,
      keepsOldRows: true,
    },
  )
  const { listKey, isFresh } = useFreshness({ ...wanted, showsFavourites }, list)
  const entries = useMemo(
    // A coin leaves the favourites at once, not with the next answer.
    () => (showsFavourites ? list.data.filter(({ id }) => starred.has(id)) : list.data),
    [list.data, showsFavourites, starred],
  )

  function refresh(changes: Partial<MarketParams>) {
    dispatch(setMarketOptions(changes))
  }

  return {
    params,
    /** What the prices are in. */
    counterCurrency: money.requestCounterCurrency,
    supportedCounterCurrencies: money.supportedCounterCurrencies,
    entries,
    listKey,
    starred,
    showsFavourites,
    category,
    emptyState: hasNoFavourites ? ('favorites' as const) : undefined,
    showSkeleton: !isFresh,
    hasFailed: list.isError && !list.isFetching,
    isLoading: list.isFetching,
    isLoadingNextPage: list.isFetchingNextPage,
    loadNextPage: list.fetchNextPage,
    retry: list.refetch,
    refresh,
    setCategory: (value: string) => void dispatch(setMarketCategory(value)),
    toggleStar: useToggleFavourite(),
    getDirection: (column: SortableColumn) => getSortDirection(column, params.order),
    toggleSort(column: SortableColumn) {
      const order = toggleOrder(column, params.order)
      refresh({ order })
      void track('sort_market_list', {
        sortVolume: getSortDirection('volume', order),
        sortMarketCap: getSortDirection('marketCap', order),
        sortChange: getSortDirection('change', order),
        timeframe: params.range,
      })
    },
  }
}

type List = Pick<ReturnType<typeof useMarketList>, 'isPending' | 'isFetching' | 'isError'>

/** Until the answer for another list is there, the query holds the rows of the last one. */
function useFreshness(
  wanted: MarketListRequest & { showsFavourites: boolean },
  { isPending, isFetching, isError }: List,
) {
  const listKey = JSON.stringify(wanted)
  const [answeredKey, setAnsweredKey] = useState<string>()
  if (!isPending && !isFetching && !isError && answeredKey !== listKey) setAnsweredKey(listKey)
  return { listKey, isFresh: answeredKey === listKey }
}
