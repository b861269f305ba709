import type { BridgeSyncProps } from '#core/sync/bridge-sync.tsx'
import type { reportSettledSwaps } from '#exchange/completion/report-settled-swaps.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'

/** Reports the swaps whose payments are on their way, though nobody had said so. */
export function useSettledPayments(): NonNullable<BridgeSyncProps['onSendingSettled']> {
  const { getState } = useAppStore()
  return (account, sent) => void reportSwaps(account, sent, getState().accounts)
}

/** Few starts need it. */
async function reportSwaps(...settled: Parameters<typeof reportSettledSwaps>): Promise<void> {
  const reports = await import('#exchange/completion/report-settled-swaps.ts')
  await reports.reportSettledSwaps(...settled)
}
