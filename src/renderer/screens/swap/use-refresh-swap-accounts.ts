import { useCallback } from 'react'
import { useCountervaluesPolling } from '#core/countervalues/use-countervalues.tsx'
import { useBridgeSyncDispatch } from '#core/sync/use-bridge-sync.ts'
import { useWalletSyncUserState } from '#packages/wallet-sync/platform-wallet-sync/wallet-sync-user-state.ts'

/** Gives a function that brings both sides of a swap up to date. */
export function useRefreshSwapAccounts(): (accountIds: (string | undefined)[]) => void {
  const { poll } = useCountervaluesPolling()
  const sync = useBridgeSyncDispatch()
  const { onUserRefresh } = useWalletSyncUserState()
  return useCallback(
    givenIds => {
      const accountIds = givenIds.flatMap(id => id || [])
      if (accountIds.length === 0) return
      void poll()
      sync({
        type: 'SYNC_SOME_ACCOUNTS',
        accountIds,
        priority: 10,
        reason: 'refresh-swap-accounts',
      })
      onUserRefresh()
    },
    [poll, sync, onUserRefresh],
  )
}
