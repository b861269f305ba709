import { useFeature } from '#core/feature-flags/use-feature.tsx'
import type { WalletSyncStatus } from '#packages/features/flow-contacts-list/sync-gate.ts'
import { useTrustchainStatus } from '#renderer/screens/wallet-sync/service/use-wallet-sync-instances.ts'
import { useIsTimeOver } from '#renderer/shell/device-action/screens/prompts/use-is-time-over.ts'

/** Milliseconds. Nobody waits longer to look somebody up. A late answer still counts. */
const PATIENCE = 10_000

export function useWalletSyncStatus(): WalletSyncStatus {
  const isOn = useFeature('zvkWalletSync').enabled
  const { trustchain, isLoading, isError, askedAt } = useTrustchainStatus()
  const isSilent = useIsTimeOver(PATIENCE, askedAt) && isLoading
  if (!isOn || isError || isSilent) return 'unavailable'
  if (isLoading) return 'checking'
  return trustchain?.rootId ? 'ready' : 'inactive'
}
