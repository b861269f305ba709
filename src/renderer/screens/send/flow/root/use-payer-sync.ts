import { useEffect } from 'react'
import { repeatByClock } from '#core/async/repeat-by-clock.ts'
import { SYNC_ONE_ACCOUNT } from '#core/sync/sync-queue.ts'
import { useBridgeSyncDispatch } from '#core/sync/use-bridge-sync.ts'

const SECOND = 1000
const FIVE_MINUTES = 300 * SECOND
/** Open dialogs hold back all syncs of a lower one. */
const PRIORITY = 100

/**
 * Keeps the account that is to pay up to date until the user has agreed: others may pay from it, too. Who
 * cannot go on before an earlier transaction is confirmed hears of that soon.
 */
export function usePayerSync(accountId: string, isFrozen: boolean, isWaiting = false): void {
  const dispatch = useBridgeSyncDispatch()
  useEffect(() => {
    if (isFrozen || !accountId) return
    const request = { accountId, priority: PRIORITY, reason: 'payer' }
    const pause = isWaiting ? 15 * SECOND : FIVE_MINUTES
    return repeatByClock(() => dispatch({ type: SYNC_ONE_ACCOUNT, ...request }), pause)
  }, [dispatch, accountId, isFrozen, isWaiting])
}
