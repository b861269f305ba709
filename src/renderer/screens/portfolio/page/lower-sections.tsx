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
export const LowerSections = (page: Props) => (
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
