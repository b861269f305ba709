import { useContext, useMemo, useSyncExternalStore } from 'react'
import type { Account } from '#core/model/account.ts'
import { SyncQueueContext } from './bridge-sync.tsx'
import type { SyncAction, SyncQueue } from './sync-queue.ts'

/** Outside `BridgeSync`, as in a scene of one element, nothing syncs. */
export function useBridgeSyncDispatch(): (action: SyncAction) => void {
  return useContext(SyncQueueContext)?.dispatch ?? ignore
}

function ignore(): void {}

export type AccountSyncState = { pending: boolean; error: Error | null }

export function useAccountSyncState({ accountId }: { accountId: string }): AccountSyncState {
  const pending = useSyncQueue(queue => queue.isPending(accountId), false)
  const error = useSyncQueue(queue => queue.getError(accountId), null)
  return useMemo(() => ({ pending, error }), [pending, error])
}

/** How all accounts together stand. */
export function useGlobalSyncState(): { pending: boolean; hasError: boolean } {
  const pending = useSyncQueue(queue => queue.isAnyPending(), false)
  const hasError = useSyncQueue(queue => queue.hasErrors(), false)
  return { pending, hasError }
}

export type AccountsSyncStatus = {
  allAccounts: Account[]
  accountsWithError: Account[]
  areAllAccountsUpToDate: boolean
  /** When an account was synced last; 0 without any. */
  lastSyncMs: number
}

type KnownAccount = { account: Account; isUpToDate: boolean }

export function useAccountsSyncStatus(accounts: readonly KnownAccount[]): AccountsSyncStatus {
  const listFailingIds = (queue?: SyncQueue) =>
    accounts
      .filter(({ account: { id }, isUpToDate }) =>
        queue?.isPending(id) ? false : !isUpToDate || !!queue?.getError(id),
      )
      .map(({ account }) => account.id)
      .join('\n')
  const failingIds = useSyncQueue(listFailingIds, listFailingIds())

  return useMemo(() => {
    const allAccounts = accounts.map(({ account }) => account)
    const failing = new Set(failingIds.split('\n'))
    return {
      allAccounts,
      accountsWithError: allAccounts.filter(({ id }) => failing.has(id)),
      areAllAccountsUpToDate: accounts.every(({ isUpToDate }) => isUpToDate),
      lastSyncMs: Math.max(0, ...allAccounts.map(account => account.lastSyncDate.getTime())),
    }
  }, [accounts, failingIds])
}

/** The reader must give the same value while nothing has changed. */
function useSyncQueue<Value>(read: (queue: SyncQueue) => Value, fallback: Value): Value {
  const queue = useContext(SyncQueueContext)
  return useSyncExternalStore(queue?.subscribe ?? subscribeToNothing, () =>
    queue ? read(queue) : fallback,
  )
}

function subscribeToNothing(): () => void {
  return ignore
}
