import { useMemo } from 'react'
import { useAskedAgain } from '#core/async/use-asked-again.ts'
import { calApi, type TokensPage, type TokensQuery } from './tokens-api.ts'

/** The tokens of one network family, page by page. */
export function usePaginatedTokens(request: TokensQuery) {
  const query = calApi.useGetTokensDataInfiniteQuery(request)
  const { currentData, hasNextPage, fetchNextPage, isFetching, refetch } = query
  const { error, isSuccess, isError } = useAskedAgain({
    ...query,
    refetch: hasNextPage ? fetchNextPage : refetch,
  })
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
