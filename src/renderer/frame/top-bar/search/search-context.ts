import { createContext, useContext } from 'react'
import type { MarketRow } from './market-crypto-list.ts'

type Suggestions = { data: MarketRow[]; isLoading: boolean }

export type SearchContextValue = {
  /** What the results belong to. */
  query: string
  suggestions: { cryptos: Suggestions; stocks: Suggestions }
  results: Suggestions & {
    isError: boolean
    hasNextPage: boolean
    isFetchingNextPage: boolean
    loadNext(): void
    retry(): void
  }
  navigateToAsset(id: string, row: MarketRow): void
  navigateToAccount(path: string): void
  navigateToMarket(): void
  navigateToStocksMarket(): void
}

export const SearchContext = createContext<SearchContextValue | undefined>(undefined)

export function useSearch(): SearchContextValue {
  const search = useContext(SearchContext)
  if (!search) throw new Error('useSearch must be used in the search of the top bar')
  return search
}
