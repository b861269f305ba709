import { useMemo, useState } from 'react'
import { useNavigate } from 'react-router'
import { setCurrentRouteName } from '#core/analytics/track.ts'
import { useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import { getAssetPath } from '../../../../shell/hooks/asset-paths.ts'
import { blacklistedTokenIdsSelector } from '../../../../shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '../../../../shell/store/use-store.ts'
import { toSharePercent } from '../../../asset/allocation/distribution/account-shares.ts'
import { useAssetDistribution } from '../../../asset/lists/use-asset-distribution.ts'

const PAGE = 6

/** What the portfolio consists of, a few assets at a time. */
export function useAssetAllocation() {
  const navigate = useNavigate()
  const { shouldDisplayAggregatedAssets } = useWallet40Flags('desktop')
  const hiddenIds = useAppSelector(blacklistedTokenIdsSelector)
  const { list } = useAssetDistribution({
    groupBy: shouldDisplayAggregatedAssets ? 'asset' : undefined,
  })
  const [visibleCount, setVisibleCount] = useState(PAGE)
  const items = useMemo(
    () =>
      list
        .filter(({ currency }) => !hiddenIds.includes(currency.id))
        .map(({ currency, amount, distribution }) => ({
          currency,
          balance: amount,
          distribution: toSharePercent(distribution ?? 0),
        })),
    [list, hiddenIds],
  )
  return {
    items: items.slice(0, visibleCount),
    hasMore: visibleCount < items.length,
    showMore: () => setVisibleCount(visibleCount + PAGE),
    openAsset(currencyId: string) {
      setCurrentRouteName('asset allocation')
      void navigate(getAssetPath(currencyId))
    },
  }
}
