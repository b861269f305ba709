import { useEffect } from 'react'
import { track } from '#core/analytics/track.ts'
import { type CardStepId, listCardSteps } from '#packages/features/flow-pay-card/card-steps.ts'
import { cardApi } from '#packages/shared/card-api/card-api.slice.ts'
import { hasNoCard } from '#renderer/screens/card/history/use-card-history.ts'
import { useCardTransactions } from '#renderer/screens/card/transactions/use-card-transactions.ts'
import { useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'
import type { CardWalletsModel } from '../assets/use-card-wallets.ts'
import { markAnalyticsMilestonesReported, selectCardSteps } from './card-steps.slice.ts'

/** How far the user has come with the card, as its issuer tells. */
export function useCardOnboardingSteps(funds: CardWalletsModel) {
  const user = cardApi.useGetCardUserQuery()
  const card = cardApi.useGetCardStatusQuery()
  const payments = useCardTransactions()
  const isWithoutCard = hasNoCard(card)
  const steps = listCardSteps({
    user: user.data,
    hasCard: card.data !== undefined,
    wallets: funds.wallets,
    transactions: payments.transactions,
  })
  const isKnown =
    user.data !== undefined &&
    (isWithoutCard ||
      (card.data !== undefined &&
        !funds.isLoading &&
        !funds.isError &&
        ['ready', 'empty'].includes(payments.state)))
  useMilestones(isKnown ? card.data?.id : undefined, steps)
  return { steps, user: user.data, isKnown }
}

const milestones: Partial<Record<CardStepId, string>> = {
  'choose-card-type': 'Card claimed',
  'first-purchase': 'first_card_transaction',
}

/** Each is reported once for each card. */
function useMilestones(cardId: string | undefined, steps: ReturnType<typeof listCardSteps>): void {
  const { dispatch } = useAppStore()
  const { analyticsCardId, reportedAnalyticsMilestones } = useAppSelector(selectCardSteps)
  const known = analyticsCardId === cardId ? reportedAnalyticsMilestones : []
  const reached = [
    ...steps.flatMap(({ id, isDone }) => (isDone && milestones[id]) || []),
    ...(steps.every(({ isDone }) => isDone) ? ['card_onboarding_completed'] : []),
  ].filter(event => !known.includes(event))
  const events = reached.join()
  useEffect(() => {
    if (!cardId || !events) return
    const reported = events.split(',')
    for (const event of reported) void track(event)
    dispatch(markAnalyticsMilestonesReported({ cardId, milestones: reported }))
  }, [cardId, events, dispatch])
}
