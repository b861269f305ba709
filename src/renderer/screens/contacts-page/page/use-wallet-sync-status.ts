import { useFeature } from '#core/feature-flags/use-feature.tsx'
import type { WalletSyncStatus } from '#packages/contacts/flow-contacts-list/sync-gate.ts'
import { useTrustchainStatus } from '#renderer/screens/wallet-sync/service/use-wallet-sync-instances.ts'

export function useWalletSyncStatus(): WalletSyncStatus {
  const isOn = useFeature('zvkWalletSync').enabled
  const { trustchain, isLoading, isSilent, isError } = useTrustchainStatus()
  if (!isOn || isError || isSilent) return 'unavailable'
  if (isLoading) return 'checking'
  return trustchain?.rootId ? 'ready' : 'inactive'
}
