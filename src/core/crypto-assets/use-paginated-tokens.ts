import { useMemo } from 'react'
import { calApi, type TokensPage, type TokensQuery } from './tokens-api.ts'

/** The tokens of one network family, page by page. */
export function usePaginatedTokens(query: TokensQuery) {
  const { data, hasNextPage, fetchNextPage, isLoading, error, isSuccess, isError, refetch } =
    calApi.useGetTokensDataInfiniteQuery(query)
  return {
    data: useMemo(() => data && joinPages(data.pages), [data]),
    loadNext: hasNextPage ? fetchNextPage : undefined,
    isLoading,
    error,
    isSuccess,
    isError,
    refetch,
  }
}

function joinPages(pages: TokensPage[]): TokensPage {
  return {
    tokens: pages.flatMap(page => page.tokens),
    pagination: pages.at(-1)?.pagination ?? {},
  }
}
