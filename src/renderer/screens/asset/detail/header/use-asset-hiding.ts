import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { SYNC_ALL_ACCOUNTS } from '#core/sync/sync-queue.ts'
import { useBridgeSyncDispatch } from '#core/sync/use-bridge-sync.ts'
import { blacklistToken, showToken } from '#renderer/shell/store/settings/settings.slice.ts'
import { blacklistedTokenIdsSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { AssetDetail } from '../use-asset-detail-view-model.ts'

/** An asset is hidden when all is hidden that the accounts hold of it, on whatever network. */
export function useAssetHiding({ distributionItem, talisoIds }: AssetDetail) {
  const dispatch = useAppDispatch()
  const sync = useBridgeSyncDispatch()
  const hiddenIds = useAppSelector(blacklistedTokenIdsSelector)
  const heldIds = (distributionItem?.accounts ?? []).map(account => getAccountCurrency(account).id)
  // A sync takes hidden tokens out of their accounts.
  const hiddenHere = hiddenIds.filter(id => heldIds.includes(id) || talisoIds.includes(id))
  return {
    isHidden: hiddenHere.length > 0 && heldIds.every(id => hiddenIds.includes(id)),
    hide() {
      for (const id of heldIds) dispatch(blacklistToken(id))
    },
    show() {
      for (const id of hiddenHere) dispatch(showToken(id))
      sync({ type: SYNC_ALL_ACCOUNTS, priority: 5, reason: 'tokens-ignore-list-change' })
    },
  }
}
