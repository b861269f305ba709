import type { ReactNode } from 'react'
import { useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import { ContentCarousel } from './carousel/content-carousel.tsx'
import { chooseTopArea } from './choose-top-area.ts'
import { PortfolioCardSlide } from './portfolio-card-slide.tsx'
import { usePortfolioContentCards } from './use-portfolio-content-cards.ts'

/** In milliseconds. */
const FIRST_REST = 2500
const REST = 6000

export function PortfolioTopCarousel({ leadingSlide }: { leadingSlide?: ReactNode }) {
  const { shouldDisplayBrazePlacement } = useWallet40Flags('desktop')
  const { portfolioCards, ...actions } = usePortfolioContentCards('top')
  const { layout, entries } = chooseTopArea(portfolioCards, {
    hasPlacement: shouldDisplayBrazePlacement,
    hasLeadingSlide: Boolean(leadingSlide),
  })
  const slides = entries.map(({ card, ...place }) => (
    <PortfolioCardSlide key={card.id} {...card} {...place} {...actions} />
  ))

  if (layout === 'empty') return null
  if (layout === 'leading-only') return leadingSlide
  if (layout === 'braze-grid') {
    return (
      <div className="@container">
        <div className="grid gap-12 *:not-first:hidden @min-[703px]:grid-cols-2 @min-[703px]:*:not-first:block">
          {leadingSlide && <div className="*:w-full">{leadingSlide}</div>}
          {slides}
        </div>
      </div>
    )
  }
  return (
    <div className="flex flex-col gap-12">
      {leadingSlide}
      <ContentCarousel initialDelay={FIRST_REST} autoPlay={REST}>
        {slides}
      </ContentCarousel>
    </div>
  )
}
