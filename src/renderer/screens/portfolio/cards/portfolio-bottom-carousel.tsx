import { HorizontalScroller } from '#design/older/utility-layout/horizontal-scroller.tsx'
import { PortfolioCardSlide } from './portfolio-card-slide.tsx'
import { usePortfolioContentCards } from './use-portfolio-content-cards.ts'

export function PortfolioBottomCarousel() {
  const { portfolioCards, ...actions } = usePortfolioContentCards('bottom')
  if (portfolioCards.length === 0) return null
  return (
    <HorizontalScroller hideGradient>
      <div className="flex w-max gap-12 *:w-[280px] *:shrink-0">
        {portfolioCards.map((card, index) => (
          <PortfolioCardSlide key={card.id} {...card} {...actions} index={index} />
        ))}
      </div>
    </HorizontalScroller>
  )
}
