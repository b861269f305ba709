import { type SyncRefreshState, useSyncRefreshState } from '#core/sync/use-sync-refresh.ts'
import { useWalletSyncUserState } from '#packages/wallet-sync/platform-wallet-sync/wallet-sync-user-state.ts'

export function useSyncStatus(): SyncRefreshState {
  return useSyncRefreshState(useWalletSyncUserState())
}
