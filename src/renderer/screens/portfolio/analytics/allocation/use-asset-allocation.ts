import { useState } from 'react'
import { useNavigate } from 'react-router'
import { setCurrentRouteName } from '#core/analytics/track.ts'
import { useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import { useShownDistribution } from '#renderer/screens/balance/use-asset-distribution.ts'
import { getAssetPath } from '#renderer/shell/routes/asset-paths.ts'

const PAGE = 6

/** What the portfolio consists of, a few assets at a time. */
export function useAssetAllocation() {
  const navigate = useNavigate()
  const { shouldDisplayAggregatedAssets } = useWallet40Flags('desktop')
  const { list } = useShownDistribution({
    groupBy: shouldDisplayAggregatedAssets ? 'asset' : undefined,
  })
  const [visibleCount, setVisibleCount] = useState(PAGE)
  return {
    items: list.slice(0, visibleCount),
    hasMore: visibleCount < list.length,
    showMore: () => setVisibleCount(visibleCount + PAGE),
    openAsset(currencyId: string) {
      setCurrentRouteName('asset allocation')
      void navigate(getAssetPath(currencyId))
    },
  }
}
