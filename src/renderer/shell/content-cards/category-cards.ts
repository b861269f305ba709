import { appendDeeplinkLocation } from './card-links.ts'
import { compareContentCards } from './compare-content-cards.ts'
import { ContentCardLocation, ContentCardsLayout, ContentCardsType } from './content-card-kinds.ts'
import type { CategoryCard, ContentCard } from './dynamic-content.slice.ts'

/** The carousel of the maker's own devices. */
export const ALWAYS_ON_CATEGORY_ID = 'alwayson'

const mediaTypes = ['image', 'gif', 'video'] as const
export type MediaType = (typeof mediaTypes)[number]

export type SmallSquareCardModel = {
  id: string
  title: string | undefined
  subDescription: string | undefined
  tag: string | undefined
  media: string | undefined
  mediaType: MediaType | undefined
  /** The picture fills its place, and may lose its edges. */
  filledMedia: boolean
  link: string | undefined
  location: string | undefined
  order: number | undefined
  created: Date | undefined
  extras: Record<string, string>
}

/** Empty for a category that shows its cards in another way. */
export function toSmallSquareCards(
  category: CategoryCard,
  childCards: ContentCard[],
): SmallSquareCardModel[] {
  if (!isSmallSquareCarousel(category)) return []
  return childCards
    .filter(({ extras }) => extras?.type === ContentCardsType.smallSquare)
    .map(card => toSmallSquareCard(card, category))
    .filter(hasContent)
    .sort(compareContentCards)
}

export function hasSmallSquareCards(category: CategoryCard, childCards: ContentCard[]): boolean {
  return toSmallSquareCards(category, childCards).length > 0
}

/** Is there anything to see on it? */
export function hasContent(
  card: Partial<Pick<SmallSquareCardModel, 'media' | 'title' | 'subDescription' | 'tag'>>,
): boolean {
  return Boolean(card.media || card.title || card.subDescription || card.tag)
}

export function isHardwareCarouselCategory(category: CategoryCard): boolean {
  return (
    category.categoryId === ALWAYS_ON_CATEGORY_ID &&
    category.location === ContentCardLocation.Portfolio &&
    category.isDismissable === true &&
    isSmallSquareCarousel(category)
  )
}

const isSmallSquareCarousel = ({ cardsType, cardsLayout }: CategoryCard) =>
  cardsType === ContentCardsType.smallSquare && cardsLayout === ContentCardsLayout.carousel

function toSmallSquareCard(
  { id, created, extras = {} }: ContentCard,
  category: CategoryCard,
): SmallSquareCardModel {
  const { title, subDescription, tag, media, mediaType, filledMedia } = extras
  const location = extras.location || category.location
  const order = Number.parseInt(extras.order ?? '', 10)
  return {
    id: String(id),
    title,
    subDescription,
    tag,
    media,
    mediaType: mediaTypes.find(type => type === mediaType),
    filledMedia: filledMedia === 'true' || filledMedia === '1',
    link: appendDeeplinkLocation(extras.link, location),
    location,
    order: Number.isNaN(order) ? undefined : order,
    created: created instanceof Date ? created : undefined,
    extras,
  }
}
