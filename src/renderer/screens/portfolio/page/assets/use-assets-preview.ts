import { useMemo } from 'react'
import { useNavigate } from 'react-router'
import { setCurrentRouteName, track } from '#core/analytics/track.ts'
import type { AssetEntry, AssetRow } from '#renderer/screens/asset/lists/asset-entry.ts'
import { type AssetsCategory, getAssetsPath } from '#renderer/screens/asset/lists/assets-path.ts'
import { useAssetTrends } from '#renderer/screens/asset/lists/use-asset-trends.ts'
import { getAssetPath } from '#renderer/shell/routes/asset-paths.ts'

export const SHOWN_ASSETS = 5
/** In milliseconds. A slow service must not keep people from what is theirs. */
export const LONGEST_WAIT = 1000

/** The first assets of a category with how they moved today, and the ways from there. */
export function useAssetsPreview(
  category: AssetsCategory,
  assets: AssetEntry[],
  trackingPage: string,
) {
  const navigate = useNavigate()
  const first = useMemo(() => assets.slice(0, SHOWN_ASSETS), [assets])
  return {
    items: useRowsWithTrends(first),
    totalCount: assets.length,
    onNavigate() {
      void track('button_clicked', { button: 'asset_list', type: category, page: trackingPage })
      void navigate(getAssetsPath(category))
    },
    onItemClick({ currency }: AssetRow) {
      setCurrentRouteName(trackingPage)
      void navigate(getAssetPath(currency.id))
    },
  }
}

export function useRowsWithTrends(assets: AssetEntry[]): AssetRow[] {
  const trends = useAssetTrends(assets, 'day')
  return useMemo(
    () => assets.map(asset => ({ ...asset, trend: trends.get(asset.currency.id) ?? null })),
    [assets, trends],
  )
}
