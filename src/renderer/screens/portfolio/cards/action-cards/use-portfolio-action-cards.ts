import {
  actionCardsSelector,
  desktopCardsSelector,
  setActionCards,
} from '#renderer/shell/content-cards/dynamic-content.slice.ts'
import {
  CONTENT_CARD_EVENTS,
  normalizeContentCardExtras,
  trackContentCardEvent,
} from '#renderer/shell/content-cards/service/card-tracking.ts'
import { recordClick } from '#renderer/shell/content-cards/service/engagement-service.ts'
import { reportDismissal } from '#renderer/shell/content-cards/use-content-cards.ts'
import { analyticsConsentSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'

/** Cards that ask the user to do something. */
export function usePortfolioActionCards() {
  const dispatch = useAppDispatch()
  const { getState } = useAppStore()
  const actionCards = useAppSelector(actionCardsSelector)

  function find(id: string, displayedPosition: number) {
    const card = actionCards.find(card => card.id === id)
    const serviceCard = desktopCardsSelector(getState()).find(card => card.id === id)
    const properties = {
      ...normalizeContentCardExtras(serviceCard?.extras),
      contentcard: card?.title,
      campaign: id,
      page: 'Portfolio',
      type: 'action_card',
      location: card?.location,
      displayedPosition,
    }
    return { card, serviceCard, properties }
  }

  return {
    actionCards,
    onClick(id: string, link: string | undefined, displayedPosition: number) {
      const { card, serviceCard, properties } = find(id, displayedPosition)
      if (serviceCard && analyticsConsentSelector(getState())) recordClick(serviceCard)
      if (link && (serviceCard || card?.isMock)) openURL(link)
      if (card) trackContentCardEvent(CONTENT_CARD_EVENTS.Clicked, { ...properties, link })
    },
    onDismiss(id: string, displayedPosition: number) {
      const { card, serviceCard, properties } = find(id, displayedPosition)
      if (serviceCard) dispatch(reportDismissal(serviceCard))
      dispatch(setActionCards(actionCards.filter(other => other.id !== id)))
      if (card && !card.isMock) trackContentCardEvent(CONTENT_CARD_EVENTS.Dismissed, properties)
    },
  }
}
