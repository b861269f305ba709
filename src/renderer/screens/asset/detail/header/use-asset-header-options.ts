import { track } from '#core/analytics/track.ts'
import { ASSET_PAGE } from '#renderer/screens/market/market-data/asset-page-name.ts'
import {
  addStarredMarketCoins,
  blacklistToken,
  removeStarredMarketCoins,
  showToken,
} from '#renderer/shell/store/settings/settings.slice.ts'
import {
  blacklistedTokenIdsSelector,
  starredMarketCoinsSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { AssetDetail } from '../use-asset-detail-view-model.ts'

export function useAssetHeaderOptions(
  { distributionItem, marketData }: Pick<AssetDetail, 'distributionItem' | 'marketData'>,
  currency: string,
) {
  const dispatch = useAppDispatch()
  const marketId = marketData.marketId ?? distributionItem?.marketId ?? distributionItem?.slug
  const isStarred = useAppSelector(starredMarketCoinsSelector).includes(marketId ?? '')
  const isHidden = useAppSelector(blacklistedTokenIdsSelector).includes(currency)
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
      dispatch((isHidden ? showToken : blacklistToken)(currency))
    },
  }
}
