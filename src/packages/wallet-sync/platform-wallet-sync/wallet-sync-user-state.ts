import { createContext, useContext } from 'react'
import type { WalletSyncUserState } from '#core/sync/use-sync-refresh.ts'

/** Where no sync between installations runs, nothing of it is pending and nothing fails. */
export const WalletSyncUserStateContext = createContext<WalletSyncUserState>({
  visualPending: false,
  walletSyncError: null,
  onUserRefresh() {},
})

export function useWalletSyncUserState(): WalletSyncUserState {
  return useContext(WalletSyncUserStateContext)
}
