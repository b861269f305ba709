import { useEffect } from 'react'
import type { PayCard } from '#packages/pay/card-api/card-protocol.ts'
import type { CardStep, CardStepId } from '#packages/pay/flow-pay-card/card-steps.ts'
import {
  trackCardAddedToOsWallet,
  trackCardClaimed,
  trackCardOnboardingCompleted,
  trackCardOnboardingInProgress,
  trackFirstCardTransaction,
  trackFirstCardTxSync,
} from '#packages/pay/platform-pay-analytics/pay-events.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import {
  IN_PROGRESS,
  markAnalyticsMilestonesReported,
  markCardAccountRead,
  selectCardSteps,
  setAnalyticsCardId,
} from './card-steps.slice.ts'

/** Reports each milestone once for each card. */
export function useCardMilestones(card: PayCard | undefined, steps: readonly CardStep[]): void {
  const { dispatch, getState } = useAppStore()
  const cardId = card?.id
  const isInOsWallet = card?.cardAddedToDigitalWallet === true
  const done = steps
    .filter(({ isDone }) => isDone)
    .map(({ id }) => id)
    .join()
  const isComplete = steps.every(({ isDone }) => isDone)

  useEffect(() => {
    if (!cardId) return
    const ids = done.split(',') as CardStepId[]
    dispatch(setAnalyticsCardId(cardId))
    const { reportedAnalyticsMilestones: known, hasReadCardAccount } = selectCardSteps(getState())
    if (!hasReadCardAccount) {
      void trackFirstCardTxSync()
      dispatch(markCardAccountRead())
    }
    const reached = [
      { id: 'card-claimed', isDue: true, report: trackCardClaimed },
      { id: 'card-in-os-wallet', isDue: isInOsWallet, report: trackCardAddedToOsWallet },
      {
        id: 'first-transaction',
        isDue: ids.includes('first-purchase'),
        report: () => trackFirstCardTransaction(),
      },
      {
        id: IN_PROGRESS,
        isDue: !isComplete,
        report: () => trackCardOnboardingInProgress({ stepsCompleted: ids.length }),
      },
      { id: 'onboarding-completed', isDue: isComplete, report: trackCardOnboardingCompleted },
    ].filter(({ id, isDue }) => isDue && !known.includes(id))
    for (const { report } of reached) void report()
    if (reached.length > 0) dispatch(markAnalyticsMilestonesReported(reached.map(({ id }) => id)))
  }, [dispatch, getState, cardId, isInOsWallet, done, isComplete])
}
