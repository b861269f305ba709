import { useEffect, useState } from 'react'
import { filter } from 'rxjs'
import { aleoPrivateSyncProgress } from '#coins/aleo/bridge/private-sync.ts'
import type { Account } from '#core/model/account.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { shieldedSyncSubscriptionsSelector } from '#renderer/shell/sync/shielded-sync.slice.ts'
import { usePrivatePart } from '#renderer/shell/sync/use-private-part.ts'

const failures = new Map<string, Error>()

/** The search for an account's private coins, and how far it is. */
export function usePrivateSync({ id }: Pick<Account, 'id'>) {
  const { findLatest, search, stop } = usePrivatePart({ id })
  const [progress, setProgress] = useState(0)
  const isRunning = useAppSelector(state =>
    shieldedSyncSubscriptionsSelector(state).some(({ accountId }) => accountId === id),
  )
  useEffect(() => {
    const own = aleoPrivateSyncProgress.pipe(filter(({ accountId }) => accountId === id))
    const subscription = own.subscribe(report => setProgress(report.progress))
    return () => subscription.unsubscribe()
  }, [id])

  async function start(): Promise<void> {
    const latest = findLatest()
    failures.delete(id)
    if (latest) await search(latest, { onError: error => void failures.set(id, error) })
  }

  return { progress, isRunning, error: isRunning ? undefined : failures.get(id), start, stop }
}
