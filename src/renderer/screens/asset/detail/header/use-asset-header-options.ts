import { track } from '#core/analytics/track.ts'
import { ASSET_PAGE } from '#renderer/screens/market/market-data/asset-page-name.ts'
import {
  addStarredMarketCoins,
  removeStarredMarketCoins,
} from '#renderer/shell/store/settings/settings.slice.ts'
import { starredMarketCoinsSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { AssetDetail } from '../use-asset-detail-view-model.ts'
import { useAssetHiding } from './use-asset-hiding.ts'

export function useAssetHeaderOptions(asset: AssetDetail, currency: string) {
  const { distributionItem, marketData } = asset
  const dispatch = useAppDispatch()
  const marketId = marketData.marketId ?? distributionItem?.marketId ?? distributionItem?.slug
  const isStarred = useAppSelector(starredMarketCoinsSelector).includes(marketId ?? '')
  const { isHidden, hide, show } = useAssetHiding(asset)
  return {
    isStarred,
    isHidden,
    canFavour: Boolean(marketId),
    canHide: Boolean(distributionItem),
    toggleFavourite() {
      if (!marketId) return
      const properties = { button: 'favourite', currency, page: ASSET_PAGE }
      void track('button_clicked', { ...properties, is_favourite: !isStarred })
      dispatch((isStarred ? removeStarredMarketCoins : addStarredMarketCoins)(marketId))
    },
    toggleHidden() {
      const properties = { button: 'hide_asset', currency, page: ASSET_PAGE }
      void track('button_clicked', { ...properties, is_hidden: !isHidden })
      if (isHidden) show()
      else hide()
    },
  }
}
