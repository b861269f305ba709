import { useInterval } from '#core/async/use-interval.ts'
import type { Account } from '#core/model/account.ts'
import { SYNC_ONE_ACCOUNT } from '#core/sync/sync-queue.ts'
import { useBridgeSyncDispatch } from '#core/sync/use-bridge-sync.ts'

/** Above that of any dialog, for what the user waits for there. */
const ABOVE_DIALOGS = 1000

/** Asks for the account again and again. Without a pause, never. */
export function useFrequentSync(
  { id: accountId }: Account,
  pause: number | null,
  priority = ABOVE_DIALOGS,
): void {
  const sync = useBridgeSyncDispatch()
  const request = { accountId, priority, reason: 'canton-waiting' }
  useInterval(() => sync({ type: SYNC_ONE_ACCOUNT, ...request }), pause)
}
