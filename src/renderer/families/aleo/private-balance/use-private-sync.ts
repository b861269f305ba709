import { useEffect, useState } from 'react'
import { filter } from 'rxjs'
import type { AleoAccount } from '#coins/aleo/account.ts'
import { aleoPrivateSyncProgress } from '#coins/aleo/bridge/private-sync.ts'
import { useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'
import { shieldedSyncSubscriptionsSelector } from '#renderer/shell/sync/shielded-sync.slice.ts'
import { openPrivatePart, usePrivatePart } from '#renderer/shell/sync/use-private-part.ts'

type Failure = { error: Error; date: Date }

const failures = new Map<string, Failure>()

async function startSearch(part: ReturnType<typeof openPrivatePart>): Promise<void> {
  const latest = part.findLatest()
  if (!latest) return
  failures.delete(latest.id)
  const onError = (error: Error) => void failures.set(latest.id, { error, date: new Date() })
  await part.search(latest, { onError })
}

/** For several accounts, whose pages nobody has opened. */
export function useFirstSearches() {
  const store = useAppStore()
  return (accountId: string) => startSearch(openPrivatePart(store, accountId))
}

/** The search for an account's private coins, and how far it is. */
export function usePrivateSync({ id, aleoResources }: AleoAccount) {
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

  const failure = failures.get(id)
  const lastDate = aleoResources?.lastPrivateSyncDate
  // Each sync of the account searches, too.
  const isMended = !!failure && !!lastDate && lastDate > failure.date
  return {
    progress,
    isRunning,
    error: isRunning || isMended ? undefined : failure?.error,
    start: () => startSearch(part),
    stop: part.stop,
  }
}
