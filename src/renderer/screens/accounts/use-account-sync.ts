import { SYNC_ONE_ACCOUNT } from '#core/sync/sync-queue.ts'
import { useAccountSyncState, useBridgeSyncDispatch } from '#core/sync/use-bridge-sync.ts'

/** How the last sync of an account went, and the way to another. */
export function useAccountSync(accountId: string) {
  const sync = useBridgeSyncDispatch()
  return {
    ...useAccountSyncState({ accountId }),
    retry: () =>
      sync({ type: SYNC_ONE_ACCOUNT, accountId, priority: 10, reason: 'user-click-one' }),
  }
}
