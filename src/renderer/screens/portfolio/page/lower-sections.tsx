import { useReadHistories } from '#renderer/screens/history/rows/use-read-histories.ts'
import { ContentCardLocation } from '#renderer/shell/content-cards/content-card-kinds.ts'
import { ContentCardsLocation } from '#renderer/shell/content-cards/content-cards-location.tsx'
import { PortfolioBottomCarousel } from '../cards/portfolio-bottom-carousel.tsx'
import { PortfolioStocksSection } from './assets/portfolio-stocks-section.tsx'
import { PortfolioMarketBanner } from './market/portfolio-market-banner.tsx'
import { RecentActivity } from './recent-activity.tsx'
import type { PortfolioPageData } from './use-portfolio-page-data.ts'

type Props = Pick<
  PortfolioPageData,
  'shouldDisplayAssetDiscoverability' | 'shouldDisplayBrazePlacement'
>

/** What stands below the balance and what it consists of. */
export function LowerSections(page: Props) {
  // Sections that were there before the newest payments would jump down.
  if (!useReadHistories()) return null
  return (
    <>
      <RecentActivity />
      <PortfolioMarketBanner />
      {page.shouldDisplayAssetDiscoverability && <PortfolioStocksSection />}
      {page.shouldDisplayBrazePlacement && (
        <>
          <ContentCardsLocation locationId={ContentCardLocation.Portfolio} />
          <PortfolioBottomCarousel />
        </>
      )}
    </>
  )
}
