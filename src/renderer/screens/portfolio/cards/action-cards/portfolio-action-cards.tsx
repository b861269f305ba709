import { ContentCardImpressionObserver } from '#renderer/shell/content-cards/content-card-impression-observer.tsx'
import { ContentCarousel } from '../carousel/content-carousel.tsx'
import { ActionCard } from './action-card.tsx'
import { usePortfolioActionCards } from './use-portfolio-action-cards.ts'

export function PortfolioActionCards() {
  const { actionCards, onClick, onDismiss } = usePortfolioActionCards()
  return (
    <ContentCarousel variant="content-card">
      {actionCards.map(({ id, link, location, image, title, description, ...texts }, index) => (
        <ContentCardImpressionObserver
          key={id}
          id={id}
          location={location}
          displayedPosition={index}
          additionalProps={{ page: 'Portfolio', type: 'action_card' }}
        >
          <ActionCard
            img={image}
            title={title}
            description={description}
            actions={{
              primary: { label: texts.mainCta, action: () => onClick(id, link, index) },
              dismiss: { label: texts.secondaryCta, action: () => onDismiss(id, index) },
            }}
          />
        </ContentCardImpressionObserver>
      ))}
    </ContentCarousel>
  )
}
