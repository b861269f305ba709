import { useEffect, useEffectEvent } from 'react'
import type { ZcashAccount } from '#coins/zcash/account.ts'
import { hasNotesForScan } from '#coins/zcash/fees/notes.ts'
import type { ZcashOperationExtra } from '#coins/zcash/history/private-operations.ts'
import { useShieldedSync } from './use-shielded-sync.ts'

/**
 * Only a scan finds the block with a private payment. Without one, the payment would vanish after a
 * while, as if it had never been sent, and what comes back of it would stay too new to be spent. So each
 * usual sync brings a scan as long as there is something to wait for.
 */
export function PaymentFollower({ account }: { account: ZcashAccount }) {
  const { startShieldedSync } = useShieldedSync(account)
  const { lastSyncDate, pendingOperations, privateInfo } = account
  const isOnItsWay = pendingOperations.some(
    ({ extra }) => (extra as ZcashOperationExtra | undefined)?.zcashPrivate,
  )
  const isWaiting = isOnItsWay || hasNotesForScan(account)
  const scan = useEffectEvent(() => {
    // Whoever has stopped the scan starts it again; one that failed is tried anew.
    const isWanted = privateInfo?.syncState === 'complete' || privateInfo?.lastSyncError
    if (isWanted) void startShieldedSync()
  })
  const syncedAt = lastSyncDate.getTime()
  // biome-ignore lint/correctness/useExhaustiveDependencies: each sync may have brought a block
  useEffect(() => {
    if (isWaiting) scan()
  }, [isWaiting, syncedAt])
  return null
}
