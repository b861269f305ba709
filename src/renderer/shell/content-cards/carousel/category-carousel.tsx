import type { ReactElement, ReactNode } from 'react'
import { HorizontalScroller } from '#design/older/utility-layout/horizontal-scroller.tsx'

type Props = {
  /** With a key each. */
  slides: ReactElement[]
  leadingSlide?: ReactNode
}

export function CategoryCarousel({ slides, leadingSlide }: Props) {
  const items = leadingSlide ? [<li key="leading">{leadingSlide}</li>] : []
  items.push(...slides.map(slide => <li key={slide.key}>{slide}</li>))
  if (items.length === 0) return null
  return (
    <HorizontalScroller hideGradient scrollContainerClassName="snap-x">
      <ul className="flex w-max gap-16 *:w-[131px] *:shrink-0 *:snap-start">{items}</ul>
    </HorizontalScroller>
  )
}
