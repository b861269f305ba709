import { Suspense, useEffect } from 'react'
import { useLocation } from 'react-router'
import { findReleaseTour } from '#renderer/engagement/tours/release-tours.ts'
import { trackUpgradeModalBlocked } from '#renderer/engagement/upsell/upsell-modal-tracking.ts'
import { getUpsellModalDecision } from '#renderer/engagement/upsell/upsell-state.ts'
import { isAnyDialogOpen } from '#renderer/shell/store/dialogs.slice.ts'
import { modalsSelector } from '#renderer/shell/store/modals.slice.ts'
import type { AppThunk, RendererState } from '#renderer/shell/store/renderer-state.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { isHomePath } from './is-home-path.ts'
import { questionAsked, questionDone, startQuestionSelector } from './start-question.slice.ts'
import { findDueQuestion, startQuestions } from './start-questions.tsx'

/** Asks the question of this start, once the user is at home and nothing else is open. */
export function StartQuestionHost() {
  const dispatch = useAppDispatch()
  const isHome = isHomePath(useLocation().pathname)
  const { asked, isOpen } = useAppSelector(startQuestionSelector)
  const due = useAppSelector(state =>
    isHome && !asked && !isBusy(state) ? findDueQuestion(state) : undefined,
  )
  useEffect(() => {
    if (due) dispatch(ask(due))
  }, [due, dispatch])

  const question = asked && isOpen ? startQuestions[asked] : undefined
  if (!question || !('Question' in question)) return null
  return (
    <Suspense>
      <question.Question onDone={() => dispatch(questionDone())} />
    </Suspense>
  )
}

const isBusy = (state: RendererState) =>
  isAnyDialogOpen(state) ||
  state.sendFlow.isOpen ||
  state.modularDialog.isOpen ||
  Object.values(modalsSelector(state)).some(modal => modal?.isOpened)

function ask(id: string): AppThunk {
  return (dispatch, getState) => {
    const question = startQuestions[id]
    if (!question) return
    reportBlockedUpsell(id, getState())
    dispatch(questionAsked(id))
    if ('open' in question) dispatch(question.open(getState()) as AppThunk)
  }
}

/** Tours and campaigns come before the offer of a device, whose makers want to know how often. */
function reportBlockedUpsell(id: string, state: RendererState): void {
  const competitors: Record<string, string | undefined> = {
    releaseTour: findReleaseTour(state)?.id.replace('-', '_'),
    awarenessCard: 'generic_awareness',
  }
  const competitor = competitors[id]
  if (competitor && getUpsellModalDecision(state).shouldShow) trackUpgradeModalBlocked(competitor)
}
