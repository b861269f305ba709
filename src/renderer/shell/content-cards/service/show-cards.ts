import type { AppThunk } from '#renderer/shell/store/renderer-state.ts'
import { purgeAnonymousUserNotifications } from '#renderer/shell/store/settings/settings.slice.ts'
import { dismissedContentCardsSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import type { AwarenessCard } from '../awareness-cards.ts'
import { setGenericAwarenessModalContentCards } from '../awareness-modal.slice.ts'
import { compareContentCards } from '../compare-content-cards.ts'
import {
  ContentCardLocation,
  ContentCardPlatform,
  ContentCardsType,
} from '../content-card-kinds.ts'
import {
  type ActionCard,
  type CategoryCard,
  type ContentCard,
  type PortfolioCard,
  setActionCards,
  setBottomPortfolioCards,
  setCategoriesCards,
  setDesktopCards,
  setNotificationsCards,
  setPortfolioCards,
} from '../dynamic-content.slice.ts'

/** Puts each card where its campaign wants it. */
export function showCards(cards: ContentCard[]): AppThunk {
  return (dispatch, getState) => {
    const dismissed = dismissedContentCardsSelector(getState())
    const shown = cards
      .filter(({ id, extras }) => isForDesktop(extras) && !Object.hasOwn(dismissed, id))
      .sort((a, b) => compareContentCards(readPlace(a), readPlace(b)))
    const isCategory = ({ extras }: ContentCard) => extras?.type === ContentCardsType.category
    const categories = shown.filter(isCategory)
    const single = shown.filter(card => !isCategory(card))
    const at = (location: string) =>
      single.filter(({ extras }) => extras?.location === location && !extras.categoryId)

    dispatch(setDesktopCards(single))
    dispatch(setCategoriesCards(categories.map(toCategoryCard)))
    dispatch(setPortfolioCards(at(ContentCardLocation.Portfolio).map(toPortfolioCard)))
    dispatch(setBottomPortfolioCards(at(ContentCardLocation.BottomPortfolio).map(toPortfolioCard)))
    dispatch(setActionCards(at(ContentCardLocation.Action).map(toActionCard)))
    dispatch(setNotificationsCards(at(ContentCardLocation.NotificationCenter)))
    const awareness = at(ContentCardLocation.GenericAwarenessModal).map(toAwarenessCard)
    dispatch(setGenericAwarenessModalContentCards(awareness))
    dispatch(purgeAnonymousUserNotifications(cards.map(({ id }) => id)))
  }
}

/** A campaign without a platform speaks to all. */
const isForDesktop = ({ platform }: Record<string, string> = {}) =>
  !platform || platform === ContentCardPlatform.Desktop

function readPlace({ created, extras }: ContentCard) {
  const order = Number.parseInt(extras?.order ?? '', 10)
  return { created: created ?? null, ...(Number.isFinite(order) && { order }) }
}

const readShared = (card: ContentCard) => {
  const { title, description, location } = card.extras ?? {}
  return { id: card.id, ...readPlace(card), ...present({ title, description, location }) }
}

function toCategoryCard(card: ContentCard): CategoryCard {
  const { categoryId, cta, link, cardsType, cardsLayout, isDismissable } = card.extras ?? {}
  return {
    ...readShared(card),
    ...present({ categoryId, cta, link, cardsType, cardsLayout }),
    isDismissable: isDismissable === 'true' || isDismissable === '1',
    extras: card.extras ?? {},
  }
}

function toPortfolioCard(card: ContentCard): PortfolioCard {
  const { path, link, image, image_background = image, icon } = card.extras ?? {}
  const url = card.extras?.url ?? link
  return { ...readShared(card), ...present({ path, url, image_background, icon }) }
}

function toActionCard(card: ContentCard): ActionCard {
  const { image, mainCta, secondaryCta, link } = card.extras ?? {}
  return { ...readShared(card), ...present({ image, mainCta, secondaryCta, link }) }
}

const noTexts = {
  title: '',
  subtitle: '',
  imageUrlLight: '',
  imageUrlDark: '',
  primaryButtonLabel: '',
  primaryButtonLink: '',
  secondaryButtonLabel: '',
  secondaryButtonLink: '',
}

/** Lists travel as JSON among the texts. The campaign names itself, as the service's ids are random. */
function toAwarenessCard({ id, extras = {} }: ContentCard): AwarenessCard {
  const { campaign, layout = '', data, items, ...texts } = extras
  const slides = readList(data).map(slide => ({ ...noTexts, navigationButtonLabel: '', ...slide }))
  return {
    ...noTexts,
    ...texts,
    id: campaign || id,
    layout,
    isReady: true,
    data: slides,
    items: readList(items),
  }
}

function readList(text = '[]'): object[] {
  try {
    const list: unknown = JSON.parse(text)
    return Array.isArray(list) ? list : []
  } catch {
    return [] // the card is then not ready to show
  }
}

function present<Fields extends Record<string, string | undefined>>(fields: Fields) {
  const entries = Object.entries(fields).filter(([, text]) => text !== undefined)
  return Object.fromEntries(entries) as { [Field in keyof Fields]?: string }
}
