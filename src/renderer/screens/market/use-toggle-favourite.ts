import { useCallback } from 'react'
import { getCurrentRouteName, track } from '#core/analytics/track.ts'
import {
  addStarredMarketCoins,
  removeStarredMarketCoins,
} from '#renderer/shell/store/settings/settings.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

export function useToggleFavourite(): (marketId: string, isStarred: boolean) => void {
  const dispatch = useAppDispatch()
  return useCallback(
    (marketId, isStarred) => {
      void track('button_clicked', {
        button: 'favourite',
        currency: marketId,
        page: getCurrentRouteName(),
        is_favourite: !isStarred,
      })
      dispatch(isStarred ? removeStarredMarketCoins(marketId) : addStarredMarketCoins(marketId))
    },
    [dispatch],
  )
}
