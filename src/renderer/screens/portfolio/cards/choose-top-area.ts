import type { PortfolioCard } from '#renderer/shell/content-cards/dynamic-content.slice.ts'

type Entry = { card: PortfolioCard; index: number; displayedPosition: number }
export type TopArea = {
  layout: 'empty' | 'leading-only' | 'braze-grid' | 'stacked-leading' | 'carousel'
  entries: Entry[]
}

/** The newer layout has a grid of two places, for cards with a picture; the leading slide takes one. */
export function chooseTopArea(
  cards: PortfolioCard[],
  { hasPlacement, hasLeadingSlide }: { hasPlacement: boolean; hasLeadingSlide: boolean },
): TopArea {
  const offset = hasLeadingSlide ? 1 : 0
  const all = cards.map((card, index) => ({ card, index }))
  const shown = hasPlacement
    ? all.filter(({ card }) => card.image_background?.trim() || card.icon?.trim())
    : all
  const entries = (hasPlacement ? shown.slice(0, 2 - offset) : shown).map((entry, position) => ({
    ...entry,
    displayedPosition: position + offset,
  }))
  if (entries.length === 0) return { layout: hasLeadingSlide ? 'leading-only' : 'empty', entries }
  if (hasPlacement) return { layout: 'braze-grid', entries }
  return { layout: hasLeadingSlide ? 'stacked-leading' : 'carousel', entries }
}
