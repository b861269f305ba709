import { useNavigate } from 'react-router'
import { useDebounce } from '#core/async/use-debounce.ts'
import { useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import { isAddressBegun } from '#core/log/secret-text.ts'
import { useMarketList } from '#core/market/use-market.ts'
import { setMarketCategory } from '#renderer/screens/market/market.slice.ts'
import { getAssetOrMarketPath } from '#renderer/shell/routes/asset-paths.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { SearchContextValue } from './search-context.ts'
import { useSearchSuggestions } from './use-search-suggestions.ts'

/** The market service takes no shorter text. */
export const SHORTEST_QUERY = 2
const TYPING_PAUSE = 300

type Search = {
  /** Trimmed. */
  query: string
  isOpen: boolean
  /** The user leaves for what they found. */
  onLeave(): void
}

export function useSearchContext({ query, isOpen, onLeave }: Search): SearchContextValue {
  const navigate = useNavigate()
  const dispatch = useAppDispatch()
  const { shouldDisplayAggregatedAssets } = useWallet40Flags('desktop')
  const counterCurrency = useAppSelector(counterValueCurrencySelector).ticker
  const search = useDebounce(query, TYPING_PAUSE)
  // Only the wallet knows whose it is.
  const isAddress = isAddressBegun(search)
  const markets = useMarketList(
    { counterCurrency, search },
    { enabled: isOpen && search.length >= SHORTEST_QUERY && !isAddress },
  )

  function leaveFor(path: string) {
    onLeave()
    void navigate(path)
  }

  function showMarket(category: string) {
    dispatch(setMarketCategory(category))
    leaveFor('/market')
  }

  return {
    query: search,
    suggestions: useSearchSuggestions({ skip: !isOpen }),
    results: {
      data: markets.data,
      isLoading: markets.isPending && !isAddress,
      isError: markets.isError,
      hasNextPage: markets.hasNextPage,
      isFetchingNextPage: markets.isFetchingNextPage,
      loadNext: markets.fetchNextPage,
      retry: markets.refetch,
    },
    navigateToAsset: id => leaveFor(getAssetOrMarketPath(id, shouldDisplayAggregatedAssets)),
    navigateToAccount: leaveFor,
    navigateToMarket: () => showMarket('all'),
    navigateToStocksMarket: () => showMarket('stocks'),
  }
}
