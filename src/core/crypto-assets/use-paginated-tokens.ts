import { useMemo } from 'react'
import { calApi, type TokensPage, type TokensQuery } from './tokens-api.ts'

/** The tokens of one network family, page by page. */
export function usePaginatedTokens(query: TokensQuery) {
  const { currentData, hasNextPage, fetchNextPage, isFetching, ...answer } =
    calApi.useGetTokensDataInfiniteQuery(query)
  const { error, isSuccess, isError, refetch } = answer
  return {
    data: useMemo(() => currentData && joinPages(currentData.pages), [currentData]),
    loadNext: hasNextPage ? fetchNextPage : undefined,
    isLoading: isFetching && !currentData,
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
