import { createAction, createReducer, createSelector } from '@reduxjs/toolkit'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import {
  analyticsConsentSelector,
  anonymousUserNotificationsSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'

declare module '#renderer/shell/store/renderer-state.ts' {
  interface RendererState {
    dynamicContent: DynamicContentState
  }
}

/** As the engagement service gives it; the campaign fills `extras`. */
export type ContentCard = {
  id: string
  viewed?: boolean
  created?: Date | null
  expiresAt?: Date | null
  url?: string
  extras?: Record<string, string>
}

/** Made of one of the service's cards, which has the same id, as is an action card. */
export type PortfolioCard = {
  id: string
  title?: string
  description?: string
  /** Within the wallet; `url` leads out of it. */
  path?: string
  url?: string
  location?: string
  image_background?: string
  /** The name of an icon. */
  icon?: string
  order?: number
  created?: Date | null
}

export type ActionCard = {
  id: string
  title?: string
  description?: string
  image?: string
  mainCta?: string
  secondaryCta?: string
  link?: string
  location?: string
  order?: number
  created?: Date | null
  /** Made on this computer, by a developer. */
  isMock?: boolean
}

/** Groups the cards whose extras carry its `categoryId`. */
export type CategoryCard = {
  id: string
  categoryId?: string
  title?: string
  description?: string
  cta?: string
  link?: string
  location?: string
  cardsType?: string
  cardsLayout?: string
  isDismissable?: boolean
  order?: number
  created?: Date | null
  extras?: Record<string, string>
}

export type DynamicContentState = {
  /** The service has answered since the start, be it with an error. */
  areCardsLoaded: boolean
  desktopCards: ContentCard[]
  portfolioCards: PortfolioCard[]
  bottomPortfolioCards: PortfolioCard[]
  actionCards: ActionCard[]
  notificationsCards: ContentCard[]
  categoriesCards: CategoryCard[]
  localCategoriesCards: CategoryCard[]
  localCategoryChildCards: ContentCard[]
}

const initialState: DynamicContentState = {
  areCardsLoaded: false,
  desktopCards: [],
  portfolioCards: [],
  bottomPortfolioCards: [],
  actionCards: [],
  notificationsCards: [],
  categoriesCards: [],
  localCategoriesCards: [],
  localCategoryChildCards: [],
}

const setCards = <Card>(list: string) => createAction<Card[]>(`DYNAMIC_CONTENT_SET_${list}_CARDS`)

export const cardsLoaded = createAction('DYNAMIC_CONTENT_LOADED')
export const setDesktopCards = setCards<ContentCard>('DESKTOP')
export const setPortfolioCards = setCards<PortfolioCard>('PORTFOLIO')
export const setBottomPortfolioCards = setCards<PortfolioCard>('BOTTOM_PORTFOLIO')
export const setActionCards = setCards<ActionCard>('ACTION')
export const setNotificationsCards = setCards<ContentCard>('NOTIFICATIONS')
export const setCategoriesCards = setCards<CategoryCard>('CATEGORIES')

export const setLocalCategoryCards = createAction<{
  categories: CategoryCard[]
  childCards: ContentCard[]
}>('DYNAMIC_CONTENT_SET_LOCAL_CATEGORY_CARDS')
export const addLocalContentCards = createAction<{ category: CategoryCard; cards: ContentCard[] }>(
  'DYNAMIC_CONTENT_ADD_LOCAL_CONTENT_CARDS',
)

export const dynamicContent = {
  reducerPath: 'dynamicContent',
  reducer: createReducer(initialState, builder =>
    builder
      .addCase(cardsLoaded, state => {
        state.areCardsLoaded = true
      })
      .addCase(setDesktopCards, replace('desktopCards'))
      .addCase(setPortfolioCards, replace('portfolioCards'))
      .addCase(setBottomPortfolioCards, replace('bottomPortfolioCards'))
      .addCase(setActionCards, replace('actionCards'))
      .addCase(setNotificationsCards, replace('notificationsCards'))
      .addCase(setCategoriesCards, replace('categoriesCards'))
      .addCase(setLocalCategoryCards, (state, { payload: { categories, childCards } }) => {
        state.localCategoriesCards = categories
        state.localCategoryChildCards = childCards
      })
      .addCase(addLocalContentCards, (state, { payload: { category, cards } }) => {
        state.localCategoriesCards = addCategory(state.localCategoriesCards, category)
        state.localCategoryChildCards.push(...cards)
      }),
  ),
} as const

function replace<List extends Exclude<keyof DynamicContentState, 'areCardsLoaded'>>(list: List) {
  return (state: DynamicContentState, { payload }: { payload: DynamicContentState[List] }) => {
    state[list] = payload
  }
}

/** A category replaces the one with its `categoryId`, and keeps the texts that it lacks itself. */
function addCategory(categories: CategoryCard[], added: CategoryCard): CategoryCard[] {
  const isSame = ({ categoryId }: CategoryCard) =>
    Boolean(categoryId) && categoryId === added.categoryId
  const previous = categories.find(isSame)
  const { title, description, cta, link } = added
  const completed = {
    ...added,
    title: title || previous?.title,
    description: description || previous?.description,
    cta: cta || previous?.cta,
    link: link || previous?.link,
  }
  return [...categories.filter(category => !isSame(category)), completed]
}

export function desktopCardsSelector({ dynamicContent }: RendererState): ContentCard[] {
  return dynamicContent.desktopCards
}

export function portfolioCardsSelector({ dynamicContent }: RendererState): PortfolioCard[] {
  return dynamicContent.portfolioCards
}

export function bottomPortfolioCardsSelector({ dynamicContent }: RendererState): PortfolioCard[] {
  return dynamicContent.bottomPortfolioCards
}

export function actionCardsSelector({ dynamicContent }: RendererState): ActionCard[] {
  return dynamicContent.actionCards
}

export function categoriesCardsSelector({ dynamicContent }: RendererState): CategoryCard[] {
  return dynamicContent.categoriesCards
}

export function localCategoriesCardsSelector({ dynamicContent }: RendererState): CategoryCard[] {
  return dynamicContent.localCategoriesCards
}

export function localCategoryChildCardsSelector({ dynamicContent }: RendererState): ContentCard[] {
  return dynamicContent.localCategoryChildCards
}

export const allCategoriesCardsSelector = createSelector(
  [categoriesCardsSelector, localCategoriesCardsSelector],
  (remote, local) => [...remote, ...local],
)

export const allChildCardsSelector = createSelector(
  [desktopCardsSelector, localCategoryChildCardsSelector],
  (remote, local) => [...remote, ...local],
)

/** Without consent the service is not told what the user saw: the settings remember it. */
export const notificationsCardsSelector = createSelector(
  [
    ({ dynamicContent }: RendererState) => dynamicContent.notificationsCards,
    analyticsConsentSelector,
    anonymousUserNotificationsSelector,
  ],
  (cards, hasConsent, seenCards) =>
    hasConsent ? cards : cards.map(card => ({ ...card, viewed: Boolean(seenCards[card.id]) })),
)
