import { useEffect } from 'react'
import { repeatByClock } from '#core/async/repeat-by-clock.ts'
import { SYNC_ONE_ACCOUNT } from '#core/sync/sync-queue.ts'
import { useBridgeSyncDispatch } from '#core/sync/use-bridge-sync.ts'

const FIVE_MINUTES = 5 * 60_000
/** Open dialogs hold back all syncs of a lower one. */
const PRIORITY = 100

/** Keeps the account that is to pay up to date until the user has agreed: others may pay from it, too. */
export function usePayerSync(accountId: string, isFrozen: boolean): void {
  const dispatch = useBridgeSyncDispatch()
  useEffect(() => {
    if (isFrozen || !accountId) return
    const request = { accountId, priority: PRIORITY, reason: 'payer' }
    return repeatByClock(() => dispatch({ type: SYNC_ONE_ACCOUNT, ...request }), FIVE_MINUTES)
  }, [dispatch, accountId, isFrozen])
}
