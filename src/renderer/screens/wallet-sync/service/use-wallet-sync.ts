import { useCallback } from 'react'
import type { WalletSync } from '#packages/wallet-sync/platform-wallet-sync/wallet-sync.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import { getWalletSync, handleTrustchainError } from './wallet-sync-service.ts'

/** The first call makes it. Each drawing gets the same function: a new one would be a new query. */
export function useWalletSync(): () => WalletSync {
  const store = useAppStore()
  return useCallback(() => getWalletSync(store), [store])
}

export function useTrustchainErrorHandler() {
  const store = useAppStore()
  return { handleError: (error: Error) => handleTrustchainError(store, error) }
}
