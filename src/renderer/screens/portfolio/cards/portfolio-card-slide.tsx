import { useNavigate } from 'react-router'
import { openContentCardLink } from '#renderer/shell/content-cards/card-links.ts'
import { ContentCardImpressionObserver } from '#renderer/shell/content-cards/content-card-impression-observer.tsx'
import type { PortfolioCard } from '#renderer/shell/content-cards/dynamic-content.slice.ts'
import { PortfolioContentBanner } from './portfolio-content-banner.tsx'
import type { PortfolioCardActions } from './use-portfolio-content-cards.ts'

export type PortfolioCardSlideProps = PortfolioCard &
  PortfolioCardActions & {
    index: number
    displayedPosition?: number
  }

/** One card, wherever it stands on the portfolio. */
export function PortfolioCardSlide(props: PortfolioCardSlideProps) {
  const { id, path, url, location, index, displayedPosition, logSlideClick, dismissCard } = props
  const navigate = useNavigate()

  function open() {
    logSlideClick(id, displayedPosition)
    if (path) void navigate(path, { state: { source: 'banner' } })
    else if (url) openContentCardLink(url, navigate)
  }

  return (
    <ContentCardImpressionObserver
      id={id}
      location={location}
      displayedPosition={displayedPosition ?? index}
      additionalProps={{ page: 'Portfolio', type: 'portfolio_carousel' }}
    >
      <PortfolioContentBanner
        {...props}
        onClick={open}
        onClose={() => dismissCard(index, displayedPosition)}
      />
    </ContentCardImpressionObserver>
  )
}
