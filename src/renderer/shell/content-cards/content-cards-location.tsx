import type { ReactNode } from 'react'
import { useNavigate } from 'react-router'
import { openContentCardLink } from './card-links.ts'
import { ContentCardsCategoryHeader } from './carousel/content-cards-category-header.tsx'
import { type Slide, SmallSquareCardsCarousel } from './carousel/small-square-cards-carousel.tsx'
import { isHardwareCarouselCategory, toSmallSquareCards } from './category-cards.ts'
import {
  buildContentCardTrackingProperties,
  CONTENT_CARD_EVENTS,
  type ContentCardEvent,
} from './service/card-tracking.ts'
import { type CategoryWithCards, useCategoriesForLocation } from './use-categories-for-location.ts'
import { useContentCards } from './use-content-cards.ts'

type Props = {
  locationId: string
  /** Stands before the cards of the first category. */
  leadingSlide?: ReactNode
  /** In place of those that the campaigns have for the location. */
  categories?: CategoryWithCards[] | undefined
}

export function ContentCardsLocation({ locationId, leadingSlide, categories }: Props) {
  const found = useCategoriesForLocation(locationId, { enabled: !categories })
  const shown = categories ?? found
  if (shown.length === 0) return null
  return (
    <div className="flex flex-col gap-32">
      {shown.map((category, index) => (
        <CategorySection
          key={category.category.id}
          {...category}
          leadingSlide={index === 0 && leadingSlide}
        />
      ))}
    </div>
  )
}

function CategorySection(props: CategoryWithCards & { leadingSlide: ReactNode }) {
  const { category, cards, leadingSlide } = props
  const navigate = useNavigate()
  const { dismissCard, logClickCard, trackContentCardEvent } = useContentCards()
  const models = toSmallSquareCards(category, cards)
  const { title, cta, link } = category

  function report(event: ContentCardEvent, { card, displayedPosition }: Slide) {
    const properties = buildContentCardTrackingProperties({
      cardExtras: card.extras,
      categoryExtras: category.extras,
      categoryLocation: category.location,
    })
    trackContentCardEvent(event, { ...properties, id: card.id, displayedPosition })
  }

  function open(slide: Slide) {
    const { id, link } = slide.card
    logClickCard(id)
    report(CONTENT_CARD_EVENTS.Clicked, slide)
    if (link) openContentCardLink(link, navigate)
  }

  function dismiss(slide: Slide) {
    report(CONTENT_CARD_EVENTS.Dismissed, slide)
    dismissCard(slide.card.id)
  }

  return (
    <section className="flex flex-col gap-12">
      <ContentCardsCategoryHeader
        title={title}
        cta={cta}
        closeAllCardIds={isHardwareCarouselCategory(category) ? models.map(({ id }) => id) : []}
        onCtaPress={link ? () => openContentCardLink(link, navigate) : undefined}
      />
      <SmallSquareCardsCarousel
        category={category}
        slides={models.map((card, displayedPosition) => ({ card, displayedPosition }))}
        isDismissable={category.isDismissable}
        leadingSlide={leadingSlide}
        onCardClick={open}
        onCardDismiss={dismiss}
      />
    </section>
  )
}
