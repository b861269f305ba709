import {
  bottomPortfolioCardsSelector,
  type ContentCard,
  desktopCardsSelector,
  type PortfolioCard,
  portfolioCardsSelector,
  setBottomPortfolioCards,
  setPortfolioCards,
} from '#renderer/shell/content-cards/dynamic-content.slice.ts'
import {
  CONTENT_CARD_EVENTS,
  normalizeContentCardExtras,
} from '#renderer/shell/content-cards/service/card-tracking.ts'
import { recordClick } from '#renderer/shell/content-cards/service/engagement-service.ts'
import {
  reportDismissal,
  useContentCards,
} from '#renderer/shell/content-cards/use-content-cards.ts'
import { analyticsConsentSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'

const locations = {
  top: { select: portfolioCardsSelector, replace: setPortfolioCards },
  bottom: { select: bottomPortfolioCardsSelector, replace: setBottomPortfolioCards },
}

export type PortfolioCardActions = {
  logSlideClick(cardId: string, displayedPosition?: number): void
  /** By its place in the list of the location. */
  dismissCard(index: number, displayedPosition?: number): void
}

/** The campaigns' cards at one place of the portfolio. */
export function usePortfolioContentCards(location: keyof typeof locations) {
  const { select, replace } = locations[location]
  const dispatch = useAppDispatch()
  const { getState } = useAppStore()
  const { trackContentCardEvent } = useContentCards()
  const portfolioCards = useAppSelector(select)
  const findServiceCard = (id: string) =>
    desktopCardsSelector(getState()).find(card => card.id === id)

  return {
    portfolioCards,
    logSlideClick(cardId, displayedPosition) {
      const index = portfolioCards.findIndex(({ id }) => id === cardId)
      const card = portfolioCards[index]
      const serviceCard = findServiceCard(cardId)
      const hasConsent = analyticsConsentSelector(getState())
      if (!card || !serviceCard || !hasConsent || !recordClick(serviceCard)) return
      trackContentCardEvent(CONTENT_CARD_EVENTS.Clicked, {
        ...describe(card, serviceCard, displayedPosition ?? index),
        contentcard: card.title,
        link: card.path || card.url,
        campaign: card.id,
      })
    },
    dismissCard(index, displayedPosition) {
      const card = portfolioCards[index]
      if (!card?.id) return
      const serviceCard = findServiceCard(card.id)
      if (serviceCard) {
        dispatch(reportDismissal(serviceCard))
        trackContentCardEvent(CONTENT_CARD_EVENTS.Dismissed, {
          ...describe(card, serviceCard, displayedPosition ?? index),
          card: card.id,
        })
      }
      dispatch(replace(portfolioCards.filter(other => other !== card)))
    },
  } satisfies PortfolioCardActions & { portfolioCards: PortfolioCard[] }
}

const describe = ({ location }: PortfolioCard, { extras }: ContentCard, position: number) => ({
  ...normalizeContentCardExtras(extras),
  page: 'Portfolio',
  type: 'portfolio_carousel',
  location,
  displayedPosition: position,
})
