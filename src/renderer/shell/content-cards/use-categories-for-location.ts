import { useMemo } from 'react'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { hasSmallSquareCards } from './category-cards.ts'
import { compareContentCards } from './compare-content-cards.ts'
import {
  allCategoriesCardsSelector,
  allChildCardsSelector,
  type CategoryCard,
  type ContentCard,
} from './dynamic-content.slice.ts'

export type CategoryWithCards = { category: CategoryCard; cards: ContentCard[] }

const none: CategoryWithCards[] = []

export function useCategoriesForLocation(
  locationId: string,
  { enabled = true }: { enabled?: boolean } = {},
): CategoryWithCards[] {
  const categories = useAppSelector(allCategoriesCardsSelector)
  const cards = useAppSelector(allChildCardsSelector)
  return useMemo(
    () => (enabled ? findCategories(locationId, categories, cards) : none),
    [enabled, locationId, categories, cards],
  )
}

/** Of several with one `categoryId`, only the first. */
export function findCategories(
  locationId: string,
  categories: CategoryCard[],
  cards: ContentCard[],
): CategoryWithCards[] {
  const byId = new Map<string, CategoryCard>()
  for (const category of categories.toSorted(compareContentCards)) {
    const { categoryId, location } = category
    if (categoryId && location === locationId && !byId.has(categoryId)) {
      byId.set(categoryId, category)
    }
  }
  return [...byId]
    .map(([id, category]) => ({
      category,
      cards: cards.filter(({ extras }) => extras?.categoryId === id),
    }))
    .filter(({ category, cards }) => hasSmallSquareCards(category, cards))
}
