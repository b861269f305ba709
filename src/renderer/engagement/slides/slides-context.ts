import { createContext, use } from 'react'

export type SlidesPosition = {
  /** Where the user has gone to. Footers follow it. */
  currentIndex: number
  /** The slide on screen, which leaves first. Dots follow it. */
  displayedIndex: number
  totalSlides: number
  initialIndex: number
  goToNext(): void
  goToPrevious(): void
  goToSlide(index: number): void
}

export const SlidesContext = createContext<SlidesPosition | undefined>(undefined)

export function useSlidesContext(): SlidesPosition {
  const position = use(SlidesContext)
  if (!position) throw new Error('useSlidesContext must be used within a Slides component')
  return position
}
