import { useEffect, useState } from 'react'
import { filter } from 'rxjs'
import { aleoPrivateSyncProgress } from '#coins/aleo/bridge/private-sync.ts'
import type { Account } from '#core/model/account.ts'
import { useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'
import { shieldedSyncSubscriptionsSelector } from '#renderer/shell/sync/shielded-sync.slice.ts'
import { openPrivatePart, usePrivatePart } from '#renderer/shell/sync/use-private-part.ts'

const failures = new Map<string, Error>()

async function startSearch(part: ReturnType<typeof openPrivatePart>): Promise<void> {
  const latest = part.findLatest()
  if (!latest) return
  failures.delete(latest.id)
  await part.search(latest, { onError: error => void failures.set(latest.id, error) })
}

/** For several accounts, whose pages nobody has opened. */
export function useFirstSearches() {
  const store = useAppStore()
  return (accountId: string) => startSearch(openPrivatePart(store, accountId))
}

/** The search for an account's private coins, and how far it is. */
export function usePrivateSync({ id }: Pick<Account, 'id'>) {
  const part = usePrivatePart({ id })
  const [progress, setProgress] = useState(0)
  const isRunning = useAppSelector(state =>
    shieldedSyncSubscriptionsSelector(state).some(({ accountId }) => accountId === id),
  )
  useEffect(() => {
    const own = aleoPrivateSyncProgress.pipe(filter(({ accountId }) => accountId === id))
    const subscription = own.subscribe(report => setProgress(report.progress))
    return () => subscription.unsubscribe()
  }, [id])

  return {
    progress,
    isRunning,
    error: isRunning ? undefined : failures.get(id),
    start: () => startSearch(part),
    stop: part.stop,
  }
}
