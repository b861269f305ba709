import type { ReactNode } from 'react'
import type { SmallSquareCardModel } from '../category-cards.ts'
import { ContentCardImpressionObserver } from '../content-card-impression-observer.tsx'
import type { CategoryCard } from '../dynamic-content.slice.ts'
import { CategoryCarousel } from './category-carousel.tsx'
import { SmallSquareCard } from './small-square-card.tsx'

export type Slide = { card: SmallSquareCardModel; displayedPosition: number }

type Props = {
  category: CategoryCard
  slides: Slide[]
  isDismissable?: boolean | undefined
  leadingSlide?: ReactNode
  onCardClick(slide: Slide): void
  onCardDismiss(slide: Slide): void
}

export function SmallSquareCardsCarousel(props: Props) {
  const { category, slides, isDismissable, leadingSlide, onCardClick, onCardDismiss } = props
  return (
    <CategoryCarousel
      leadingSlide={leadingSlide}
      slides={slides.map(slide => {
        const { card, displayedPosition } = slide
        return (
          <ContentCardImpressionObserver
            key={card.id}
            id={card.id}
            displayedPosition={displayedPosition}
            location={card.location ?? category.location}
            additionalProps={{ type: category.cardsType, layout: category.cardsLayout }}
          >
            <SmallSquareCard
              {...card}
              isDismissable={isDismissable}
              onClick={card.link ? () => onCardClick(slide) : undefined}
              onDismiss={isDismissable ? () => onCardDismiss(slide) : undefined}
            />
          </ContentCardImpressionObserver>
        )
      })}
    />
  )
}
