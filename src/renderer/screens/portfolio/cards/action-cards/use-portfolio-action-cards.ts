import {
  CONTENT_CARD_EVENTS,
  normalizeContentCardExtras,
  trackContentCardEvent,
} from '../../../../shell/content-cards/service/card-tracking.ts'
import { recordClick } from '../../../../shell/content-cards/service/engagement-service.ts'
import { reportDismissal } from '../../../../shell/content-cards/use-content-cards.ts'
import { openURL } from '../../../../shell/services/open-url.ts'
import {
  actionCardsSelector,
  desktopCardsSelector,
  setActionCards,
} from '../../../../shell/store/dynamic-content.slice.ts'
import { analyticsConsentSelector } from '../../../../shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector, useAppStore } from '../../../../shell/store/use-store.ts'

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
