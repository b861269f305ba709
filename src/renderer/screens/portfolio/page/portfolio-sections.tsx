import { Suspense } from 'react'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { LargeScreenUpsellPlacement } from '#renderer/engagement/upsell/large-screen-upsell-placement.tsx'
import { useLargeScreenUpsellState } from '#renderer/engagement/upsell/use-large-screen-upsell.ts'
import { AfterBalance } from '#renderer/screens/balance/after-balance.tsx'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { PortfolioTopCarousel } from '../cards/portfolio-top-carousel.tsx'
import { PortfolioAddAccountButton } from './add-account/portfolio-add-account-button.tsx'
import { AssetTableSkeleton } from './assets/asset-list-section.tsx'
import { PortfolioAssetSection } from './assets/portfolio-asset-section.tsx'
import { CleanCacheBanner } from './clean-cache-banner.tsx'
import { PortfolioBalanceHeader } from './header/portfolio-balance-header.tsx'
import { NextSteps } from './next-steps.tsx'
import { PORTFOLIO_PAGE } from './page-name.ts'
import { ServicesEntryPoints } from './services/services-entry-points.tsx'
import { usePortfolioPageData } from './use-portfolio-page-data.ts'

const AssetAllocationList = lazyPart(async () => ({
  default: (await import('./allocation/asset-allocation-list.tsx')).AssetAllocationList,
}))

const LowerSections = lazyPart(async () => ({
  default: (await import('./lower-sections.tsx')).LowerSections,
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
      {/* Around `AfterBalance`: then React waits for the code without a place for it in between. */}
      <Suspense>
        <AfterBalance>
          <LowerSections {...page} />
        </AfterBalance>
      </Suspense>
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
