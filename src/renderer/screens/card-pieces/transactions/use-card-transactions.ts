import { useEffect, useMemo } from 'react'
import { useAskedAgain } from '#core/async/use-asked-again.ts'
import { tryPausedServices } from '#core/network/service-pauses.ts'
import { cardApi, mergeCardTransactionPages } from '#packages/pay/card-api/card-api.slice.ts'
import { isCardCurrency } from '#packages/pay/card-api/card-currencies.ts'
import type { PayCardTransaction } from '#packages/pay/card-api/card-protocol.ts'
import { useIsPayCardSignedIn } from '../session/pay-card-auth.slice.ts'

export type CardAsset = { ticker: string; network?: string | undefined }

export type CardTransactionsState = 'loading' | 'ready' | 'error' | 'empty'

/** Newest first, as far as their pages are loaded. */
export function useCardTransactions(asset?: CardAsset) {
  const isSignedIn = useIsPayCardSignedIn()
  const query = useAskedAgain(
    cardApi.useGetCardTransactionsInfiniteQuery(undefined, { skip: !isSignedIn }),
  )
  const { currentData, isError, isFetching, isFetchingNextPage, hasNextPage } = query
  const { fetchNextPage, refetch } = query

  const [ticker, network] = [asset?.ticker, asset?.network]
  const transactions = useMemo(() => {
    const all = mergeCardTransactionPages(currentData?.pages ?? [])
    return ticker
      ? all.filter(one => isCardTransactionFundedByAsset(one, { ticker, network }))
      : all
  }, [currentData, ticker, network])

  const hasMore = isSignedIn && hasNextPage
  // "No payments yet" would be wrong while the next page has one.
  const isLookingOn = hasMore && !isError && transactions.length === 0
  const pageCount = currentData?.pages.length ?? 0
  useEffect(() => {
    // A fast answer comes before anybody sees that it was fetched.
    if (pageCount > 0 && isLookingOn && !isFetching) void fetchNextPage()
  }, [pageCount, isLookingOn, isFetching, fetchNextPage])

  function loadMore() {
    if (isFetching) return
    tryPausedServices()
    void fetchNextPage()
  }

  return {
    transactions,
    state: getCardTransactionsDisplayState({
      isLoading: (isFetching && !currentData) || isLookingOn,
      isError,
      hasTransactions: transactions.length > 0,
    }),
    isLoadingMore: isFetchingNextPage,
    refetch() {
      if (!isSignedIn) return
      tryPausedServices()
      void refetch()
    },
    loadMore: hasMore ? loadMore : undefined,
  }
}

export function getCardTransactionsDisplayState(query: {
  isLoading: boolean
  isError: boolean
  hasTransactions: boolean
}): CardTransactionsState {
  if (query.isLoading) return 'loading'
  if (query.hasTransactions) return 'ready'
  return query.isError ? 'error' : 'empty'
}

function isCardTransactionFundedByAsset(
  { fundingSources }: PayCardTransaction,
  { ticker, network }: CardAsset,
): boolean {
  return (
    isCardCurrency(ticker, network) &&
    fundingSources.some(({ currency }) => currency.toLowerCase() === ticker.toLowerCase())
  )
}
