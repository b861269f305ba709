import { useMemo } from 'react'
import { useNavigate } from 'react-router'
import { setCurrentRouteName } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import { useCategorizedAssets } from '#renderer/screens/asset/lists/use-categorized-assets.ts'
import { setMarketCategory } from '#renderer/screens/market/market.slice.ts'
import { getAssetOrMarketPath } from '#renderer/shell/routes/asset-paths.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useExtraTrackingPairs } from '#renderer/shell/sync/use-extra-tracking-pairs.ts'
import { AssetListSection, AssetListSkeleton } from './asset-list-section.tsx'
import { ExploreStocks } from './explore-stocks.tsx'
import { useAssetsPreview } from './use-assets-preview.ts'

const STOCKS_PAGE = 'Portfolio stocks'
const EXPLORE_PAGE = 'Explore stocks'

/** The stocks that the user holds; without any, what there is. */
export function PortfolioStocksSection() {
  const { t } = useTranslation()
  const { categorizedAssets, isLoadingStocks } = useCategorizedAssets()
  const { stocks } = categorizedAssets
  const preview = useAssetsPreview('stocks', stocks, STOCKS_PAGE)
  useExtraTrackingPairs(
    useMemo(() => preview.items.map(({ currency }) => currency), [preview.items]),
    useAppSelector(counterValueCurrencySelector),
  )
  const explore = useExplore()
  // Most people hold none: then one row will stand here.
  if (isLoadingStocks) return <AssetListSkeleton title={t('assets.stocks')} rowCount={1} />
  if (stocks.length === 0) return <ExploreStocks limit={40} {...explore} />
  return <AssetListSection sectionId="stocks" title={t('assets.stocks')} {...preview} />
}

function useExplore() {
  const navigate = useNavigate()
  const dispatch = useAppDispatch()
  const { shouldDisplayAggregatedAssets } = useWallet40Flags('desktop')
  return {
    onNavigateToAsset(id: string) {
      setCurrentRouteName(EXPLORE_PAGE)
      void navigate(getAssetOrMarketPath(id, shouldDisplayAggregatedAssets))
    },
    onSeeAll() {
      setCurrentRouteName(EXPLORE_PAGE)
      dispatch(setMarketCategory('stocks'))
      void navigate('/market')
    },
  }
}
