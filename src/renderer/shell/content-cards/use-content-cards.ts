import type { AnalyticsProperties } from '#core/analytics/analytics-hub.ts'
import type { AppThunk } from '#renderer/shell/store/renderer-state.ts'
import { recordContentCardDismissal } from '#renderer/shell/store/settings/settings.slice.ts'
import { analyticsConsentSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'
import {
  allCategoriesCardsSelector,
  allChildCardsSelector,
  setCategoriesCards,
  setDesktopCards,
  setLocalCategoryCards,
} from './dynamic-content.slice.ts'
import {
  type ContentCardEvent,
  trackContentCardEvent as trackEvent,
} from './service/card-tracking.ts'
import { recordClick, recordDismissal } from './service/engagement-service.ts'

/** The cards of all campaigns, and what the user does with them. */
export function useContentCards() {
  const dispatch = useAppDispatch()
  const { getState } = useAppStore()
  const hasConsent = useAppSelector(analyticsConsentSelector)
  return {
    categoriesCards: useAppSelector(allCategoriesCardsSelector),
    categoryChildCards: useAppSelector(allChildCardsSelector),
    dismissCard: (id: string) => dispatch(dismissCards([id])),
    /** False when none of them was there. */
    dismissCards: (ids: string[]) => dispatch(dismissCards(ids)),
    logClickCard(id: string) {
      const card = getState().dynamicContent.desktopCards.find(card => String(card.id) === id)
      if (card && hasConsent) recordClick(card)
    },
    trackContentCardEvent(event: ContentCardEvent, properties: AnalyticsProperties) {
      if (hasConsent) trackEvent(event, properties)
    },
  }
}

/** Without consent the service hears nothing: the settings remember it. */
export function dismissCards(ids: string[]): AppThunk<boolean> {
  return (dispatch, getState) => {
    const { dynamicContent } = getState()
    const { localCategoriesCards, localCategoryChildCards } = dynamicContent
    const { desktopCards, categoriesCards } = dynamicContent
    const isGiven = ({ id }: { id: string }) => ids.includes(String(id))
    const isOther = (card: { id: string }) => !isGiven(card)
    const isLocal = [...localCategoriesCards, ...localCategoryChildCards].some(isGiven)
    const isRemote = [...categoriesCards, ...desktopCards].some(isGiven)

    if (isLocal) {
      const categories = localCategoriesCards.filter(isOther)
      const childCards = localCategoryChildCards.filter(isOther)
      dispatch(setLocalCategoryCards({ categories, childCards }))
    }
    if (isRemote) {
      dispatch(setDesktopCards(desktopCards.filter(isOther)))
      dispatch(setCategoriesCards(categoriesCards.filter(isOther)))
      for (const card of desktopCards.filter(isGiven)) dispatch(reportDismissal(card))
    }
    return isLocal || isRemote
  }
}

export function reportDismissal(card: Parameters<typeof recordDismissal>[0]): AppThunk {
  return (dispatch, getState) => {
    if (analyticsConsentSelector(getState())) recordDismissal(card)
    else dispatch(recordContentCardDismissal({ id: String(card.id), timestamp: Date.now() }))
  }
}
