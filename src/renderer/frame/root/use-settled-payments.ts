import { useCallback } from 'react'
import type { BridgeSyncProps } from '#core/sync/bridge-sync.tsx'
import type { reportSettledSwaps } from '#exchange/completion/report-settled-swaps.ts'
import { useLateFailureToast } from '#renderer/screens/flow-frame/signing/use-late-failure-toast.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'

/** Tells what became of payments whose end was open: without an answer, or forgotten by the network. */
export function useSettledPayments(): NonNullable<BridgeSyncProps['onSendingSettled']> {
  const { getState } = useAppStore()
  const showLateFailure = useLateFailureToast()
  return useCallback(
    (account, { sent, lost }) => {
      for (const _ of lost) showLateFailure('neverMade')
      if (sent.length > 0) void reportSwaps(account, sent, getState().accounts)
    },
    [getState, showLateFailure],
  )
}

/** Few starts need it. */
async function reportSwaps(...settled: Parameters<typeof reportSettledSwaps>): Promise<void> {
  const reports = await import('#exchange/completion/report-settled-swaps.ts')
  await reports.reportSettledSwaps(...settled)
}
