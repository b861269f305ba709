import { Suspense } from 'react'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { LargeScreenUpsellPlacement } from '#renderer/engagement/upsell/large-screen-upsell-placement.tsx'
import { useLargeScreenUpsellState } from '#renderer/engagement/upsell/use-large-screen-upsell.ts'
import { AfterBalance } from '#renderer/screens/balance/after-balance.tsx'
import { ContentCardLocation } from '#renderer/shell/content-cards/content-card-kinds.ts'
import { ContentCardsLocation } from '#renderer/shell/content-cards/content-cards-location.tsx'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { PortfolioBottomCarousel } from '../cards/portfolio-bottom-carousel.tsx'
import { PortfolioTopCarousel } from '../cards/portfolio-top-carousel.tsx'
import { PortfolioAddAccountButton } from './add-account/portfolio-add-account-button.tsx'
import { AssetTableSkeleton } from './assets/asset-list-section.tsx'
import { PortfolioAssetSection } from './assets/portfolio-asset-section.tsx'
import { PortfolioStocksSection } from './assets/portfolio-stocks-section.tsx'
import { CleanCacheBanner } from './clean-cache-banner.tsx'
import { PortfolioBalanceHeader } from './header/portfolio-balance-header.tsx'
import { PortfolioMarketBanner } from './market/portfolio-market-banner.tsx'
import { NextSteps } from './next-steps.tsx'
import { PORTFOLIO_PAGE } from './page-name.ts'
import { RecentActivity } from './recent-activity.tsx'
import { ServicesEntryPoints } from './services/services-entry-points.tsx'
import { usePortfolioPageData } from './use-portfolio-page-data.ts'

const AssetAllocationList = lazyPart(async () => ({
  default: (await import('./allocation/asset-allocation-list.tsx')).AssetAllocationList,
}))

/** First how much there is and whether all is right, then what it consists of, then the world. */
export function PortfolioSections() {
  const page = usePortfolioPageData()
  const { totalAccounts, totalOperations, totalCurrencies, hasExchangeBannerCTA } = page
  return (
    <div className="flex flex-col gap-40">
      <TrackPage
        category={PORTFOLIO_PAGE}
        totalAccounts={totalAccounts}
        totalOperations={totalOperations}
        totalCurrencies={totalCurrencies}
        hasExchangeBannerCTA={hasExchangeBannerCTA}
      />
      <CleanCacheBanner />
      <TopCards />
      <PortfolioBalanceHeader />
      <NextSteps />
      {page.shouldDisplayAssetSection ? (
        <PortfolioAssetSection afterCryptosSection={<ServicesEntryPoints />} />
      ) : (
        <Suspense fallback={totalAccounts > 0 && <AssetTableSkeleton />}>
          <AssetAllocationList />
        </Suspense>
      )}
      {totalAccounts === 0 && !page.shouldDisplayAssetSection && <PortfolioAddAccountButton />}
      <AfterBalance>
        <RecentActivity />
        <PortfolioMarketBanner />
        {page.shouldDisplayAssetDiscoverability && <PortfolioStocksSection />}
        {page.shouldDisplayBrazePlacement && (
          <>
            <ContentCardsLocation locationId={ContentCardLocation.Portfolio} />
            <PortfolioBottomCarousel />
          </>
        )}
      </AfterBalance>
    </div>
  )
}

/** The wallet's own offer takes the first place among the campaigns. */
function TopCards() {
  const { isShown } = useLargeScreenUpsellState('portfolio')
  return (
    <PortfolioTopCarousel
      leadingSlide={isShown && <LargeScreenUpsellPlacement location="portfolio" />}
    />
  )
}
