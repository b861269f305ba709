import { useMemo } from 'react'
import type { PayCardTransaction } from '#packages/pay/card-api/card-protocol.ts'
import { type CardDayGroup, groupByCardDay } from '#packages/pay/flow-pay-card/card-dates.ts'
import { useIsPayCardSignedIn } from '../session/pay-card-auth.slice.ts'
import { hasNoCard, useCardStatus } from '../session/use-card-status.ts'
import { useCardTransactionSelection } from '../transactions/use-card-transaction-selection.ts'
import { useCardTransactions } from '../transactions/use-card-transactions.ts'
import { useCardFormatters } from '../use-card-formatters.ts'

export type CardHistoryState =
  | { kind: 'signedOut' | 'unclaimed' | 'loading' | 'error' | 'empty' }
  | { kind: 'ready'; groups: CardDayGroup<PayCardTransaction>[] }

/** All card payments, or those that one asset paid. */
export function useCardHistoryViewModel(ticker: string | undefined) {
  const isSignedIn = useIsPayCardSignedIn()
  const card = useCardStatus({ skip: !isSignedIn })
  const list = useCardTransactions(ticker ? { ticker } : undefined)
  const groups = useMemo(() => groupByCardDay(list.transactions), [list.transactions])

  function findState(): CardHistoryState {
    if (!isSignedIn) return { kind: 'signedOut' }
    if (hasNoCard(card)) return { kind: 'unclaimed' }
    if (card.isLoading && list.state === 'error') return { kind: 'loading' }
    return list.state === 'ready' ? { kind: 'ready', groups } : { kind: list.state }
  }
  return {
    displayState: findState(),
    formatters: useCardFormatters(),
    selection: useCardTransactionSelection('History'),
    onLoadMore: list.loadMore,
    isLoadingMore: list.isLoadingMore,
    refetch() {
      list.refetch()
      if (card.isError) void card.refetch()
    },
  }
}
