import {
  createContext,
  type ReactNode,
  type RefObject,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { catchError, EMPTY, tap, throwError } from 'rxjs'
import { isUpToDateAccount } from '#core/accounts/account-state.ts'
import { listAwaited } from '#core/accounts/pending-operations.ts'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { isFresh } from '#core/bridges/sending.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { toError } from '#core/errors/typed-error.ts'
import type { Account } from '#core/model/account.ts'
import { type AccountSyncHost, type AccountUpdater, syncAccount } from './sync-account.ts'
import { SYNC_SOME_ACCOUNTS, SyncQueue } from './sync-queue.ts'

const CONCURRENT_SYNCS = 4
const BACKGROUND_PRIORITY = 0
/** No screen may hold this back, but for one that deletes everything. */
export const ABOVE_SCREENS = 1000
const CHECK_INTERVAL = 60_000
/**
 * Milliseconds before an account counts as outdated: enough for several tries. More would ask services for
 * nothing, thousands of times an hour in a large wallet.
 */
const SYNC_AHEAD = 5 * 60_000

export const SyncQueueContext = createContext<SyncQueue | undefined>(undefined)

export type BridgeSyncProps = {
  accounts: Account[]
  updateAccountWithUpdater(accountId: string, updater: AccountUpdater): void
  /** Gives the error that the account is to show, or nothing to pass over it. */
  onSyncError?(error: Error): Error | null | undefined
  trackAnalytics?(event: string, properties: Record<string, unknown>, mandatory?: boolean): void
  prepareCurrency(currency: CryptoCurrency): Promise<unknown>
  hydrateCurrency(currency: CryptoCurrency): Promise<unknown>
  blacklistedTokenIds?: string[]
  onSendingSettled?: AccountSyncHost['onSendingSettled']
  children?: ReactNode
}

/** Keeps the accounts in step with their chains while it is drawn, and syncs them on request. */
export function BridgeSync(props: BridgeSyncProps): ReactNode {
  const latest = useRef(props)
  const [queue] = useState(() => createQueue(latest))

  // Before the effects of the children, which may ask for accounts that have just come.
  useLayoutEffect(() => {
    latest.current = props
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: the queue reads the accounts itself
  useLayoutEffect(() => queue.dropRemovedAccounts(), [queue, props.accounts])

  // Behind a password, the accounts come after the start.
  const hasAccounts = props.accounts.length > 0
  useLayoutEffect(() => {
    if (hasAccounts) requestOutdated(queue, latest.current.accounts)
  }, [queue, hasAccounts])

  useEffect(() => {
    queue.start()
    const check = () => requestOutdated(queue, latest.current.accounts)
    const timer = setInterval(check, CHECK_INTERVAL)
    addEventListener('online', check)
    return () => {
      clearInterval(timer)
      removeEventListener('online', check)
      queue.stop()
    }
  }, [queue])

  return <SyncQueueContext value={queue}>{props.children}</SyncQueueContext>
}

function createQueue(latest: RefObject<BridgeSyncProps>): SyncQueue {
  const host: AccountSyncHost = {
    findAccount: id => latest.current.accounts.find(account => account.id === id),
    updateAccountWithUpdater: (...update) => latest.current.updateAccountWithUpdater(...update),
    prepareCurrency: currency => latest.current.prepareCurrency(currency),
    hydrateCurrency: createAsyncCache(
      currency => latest.current.hydrateCurrency(currency),
      currency => currency.id,
      { ttl: Number.POSITIVE_INFINITY, max: Number.POSITIVE_INFINITY },
    ),
    getBlacklistedTokenIds: () => latest.current.blacklistedTokenIds,
    onSendingSettled: (...settled) => latest.current.onSendingSettled?.(...settled),
  }
  const report = createFailureReport(host, latest)
  const queue = new SyncQueue({
    concurrency: CONCURRENT_SYNCS,
    listAccountIds: () => latest.current.accounts.map(account => account.id),
    sync: (accountId, reason) =>
      syncAccount(host, accountId, reason.startsWith('user-click')).pipe(
        tap({ complete: () => report.succeeded(accountId) }),
        catchError(thrown => {
          const error = report.failed(accountId, reason, toError(thrown))
          return error ? throwError(() => error) : EMPTY
        }),
      ),
  })
  // At once, so that no screen ever sees outdated accounts that nobody is about to sync.
  requestOutdated(queue, latest.current.accounts)
  return queue
}

/** An account that keeps failing is tracked once. */
function createFailureReport(host: AccountSyncHost, latest: RefObject<BridgeSyncProps>) {
  const failing = new Set<string>()
  return {
    succeeded: (accountId: string) => void failing.delete(accountId),

    failed(accountId: string, reason: string, thrown: Error): Error | null | undefined {
      const { onSyncError, trackAnalytics } = latest.current
      const error = onSyncError ? onSyncError(thrown) : thrown
      if (!error || failing.has(accountId)) return error
      failing.add(accountId)
      const currencyId = host.findAccount(accountId)?.currency.id
      trackAnalytics?.('AccountSyncFailed', { currencyId, reason, error: error.name })
      return error
    },
  }
}

/**
 * Who has just paid looks at the account until the chain has confirmed it. And a failure is shown until
 * a sync succeeds: it must not outlive its cause.
 */
function requestOutdated(queue: SyncQueue, accounts: Account[]): void {
  const soon = Date.now() + SYNC_AHEAD
  const isDue = (account: Account) =>
    listAwaited(account).length > 0 ||
    queue.getError(account.id) !== null ||
    !isUpToDateAccount(account, soon)
  const due = accounts.filter(account => isDue(account) && !queue.isPending(account.id))
  for (const priority of [ABOVE_SCREENS, BACKGROUND_PRIORITY]) {
    const accountIds = due.filter(one => getPriority(one) === priority).map(({ id }) => id)
    if (accountIds.length === 0) continue
    queue.dispatch({ type: SYNC_SOME_ACCOUNTS, accountIds, priority, reason: 'background' })
  }
}

/** A payment that nobody has answered is sent again with a sync, and only for a while. */
function getPriority({ pendingOperations }: Account): number {
  const isUnanswered = pendingOperations.some(isFresh)
  return isUnanswered ? ABOVE_SCREENS : BACKGROUND_PRIORITY
}
