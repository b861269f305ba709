import type { WalletSync } from '#packages/features/platform-wallet-sync/wallet-sync.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import { getWalletSync, handleTrustchainError } from './wallet-sync-service.ts'

/** The first call makes it. */
export function useWalletSync(): () => WalletSync {
  const store = useAppStore()
  return () => getWalletSync(store)
}

export function useTrustchainErrorHandler() {
  const store = useAppStore()
  return { handleError: (error: Error) => handleTrustchainError(store, error) }
}
