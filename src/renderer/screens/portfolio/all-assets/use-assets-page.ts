import { useNavigate, useSearchParams } from 'react-router'
import { setCurrentRouteName } from '#core/analytics/track.ts'
import type { AssetRow } from '#renderer/screens/asset/lists/asset-entry.ts'
import {
  type AssetsCategory,
  getAssetsPath,
  parseAssetsCategory,
} from '#renderer/screens/asset/lists/assets-path.ts'
import { useCategorizedAssets } from '#renderer/screens/asset/lists/use-categorized-assets.ts'
import { useIsTimeOver } from '#renderer/shell/device-action/screens/prompts/use-is-time-over.ts'
import { getAssetPath } from '#renderer/shell/routes/asset-paths.ts'
import { LONGEST_WAIT, useRowsWithTrends } from '../page/assets/use-assets-preview.ts'

export const ASSETS_PAGE = 'Assets'

export type AssetsPageModel = ReturnType<typeof useAssetsPage>

export function useAssetsPage() {
  const navigate = useNavigate()
  const category = parseAssetsCategory(useSearchParams()[0])
  const { categorizedAssets, ...state } = useCategorizedAssets()
  const rows = useRowsWithTrends(categorizedAssets[category])
  const isWaitOver = useIsTimeOver(LONGEST_WAIT)
  const isLoading = state.isLoadingStablecoinTickers || state.isLoadingStocks
  return {
    category,
    rows,
    isLoading: isLoading && !(isWaitOver && rows.length > 0),
    /** Nobody tells what belongs here: until then, it stands among the cryptos. */
    isUnknown:
      (category === 'stablecoins' && state.isStablecoinTickersError) ||
      (category === 'stocks' && state.isStocksError),
    chooseCategory: (chosen: AssetsCategory) =>
      void navigate(getAssetsPath(chosen), { replace: true }),
    goBack: () => void navigate('/'),
    openAsset({ currency }: AssetRow) {
      setCurrentRouteName(ASSETS_PAGE)
      void navigate(getAssetPath(currency.id))
    },
  }
}
