import { ContentCardLocation } from '#renderer/shell/content-cards/content-card-kinds.ts'
import {
  type ActionCard,
  actionCardsSelector,
  addLocalContentCards,
  bottomPortfolioCardsSelector,
  notificationsCardsSelector,
  type PortfolioCard,
  portfolioCardsSelector,
  setActionCards,
  setBottomPortfolioCards,
  setLocalCategoryCards,
  setNotificationsCards,
  setPortfolioCards,
} from '#renderer/shell/content-cards/dynamic-content.slice.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import {
  buildHardwareCarouselCard,
  type HardwareCarouselCardForm,
  listSampleForms,
  makeCardId,
} from './hardware-carousel-card.ts'

type Texts<Name extends string> = Record<Name, string>

export const portfolioFields = [
  'title',
  'description',
  'path',
  'url',
  'image_background',
  'icon',
  'order',
] as const
export const actionFields = [
  'title',
  'description',
  'image',
  'mainCta',
  'link',
  'secondaryCta',
  'order',
] as const
export const notificationFields = ['title', 'description', 'cta', 'link', 'icon', 'order'] as const

/** Cards made by hand. They last until the page is loaded anew, or the service sends its own. */
export function useLocalContentCards() {
  const { dispatch, getState } = useAppStore()

  function addHardwareCard(form: HardwareCarouselCardForm, id?: string) {
    const { category, card } = buildHardwareCarouselCard(form, id)
    dispatch(addLocalContentCards({ category, cards: [card] }))
  }

  return {
    addLocalPortfolioCard(texts: Texts<(typeof portfolioFields)[number]>) {
      const cards = portfolioCardsSelector(getState())
      dispatch(setPortfolioCards([...cards, toCard(texts, ContentCardLocation.Portfolio)]))
    },
    addLocalBottomPortfolioCard(texts: Texts<(typeof portfolioFields)[number]>) {
      const cards = bottomPortfolioCardsSelector(getState())
      const card = toCard(texts, ContentCardLocation.BottomPortfolio)
      dispatch(setBottomPortfolioCards([...cards, card]))
    },
    addLocalActionCard(texts: Texts<(typeof actionFields)[number]>) {
      const card = { ...toCard(texts, ContentCardLocation.Action), isMock: true }
      dispatch(setActionCards([...actionCardsSelector(getState()), card]))
    },
    addLocalNotificationCard(texts: Texts<(typeof notificationFields)[number]>) {
      const card = {
        id: String(Date.now()),
        created: new Date(),
        viewed: false,
        extras: { ...withoutEmpty(texts), location: ContentCardLocation.NotificationCenter },
      }
      dispatch(setNotificationsCards([...notificationsCardsSelector(getState()), card]))
    },
    addLocalHardwareCarouselCard: (form: HardwareCarouselCardForm) => addHardwareCard(form),
    seedHardwareCarouselSample() {
      const time = Date.now()
      for (const [place, form] of listSampleForms().entries())
        addHardwareCard(form, `${makeCardId(time)}-${place}`)
    },
    dismissLocalCards() {
      dispatch(setPortfolioCards([]))
      dispatch(setBottomPortfolioCards([]))
      dispatch(setActionCards([]))
      dispatch(setNotificationsCards([]))
      dispatch(setLocalCategoryCards({ categories: [], childCards: [] }))
    },
  }
}

const toCard = (texts: Texts<'order'>, location: string): PortfolioCard & ActionCard => ({
  ...withoutEmpty(texts),
  id: String(Date.now()),
  created: new Date(),
  location,
  order: Number(texts.order) || 0,
})

function withoutEmpty(texts: Record<string, string>): Record<string, string> {
  return Object.fromEntries(Object.entries(texts).filter(([, text]) => text !== ''))
}
