import { useEffect, useState } from 'react'
import { filter } from 'rxjs'
import type { AleoAccount } from '#coins/aleo/account.ts'
import { aleoPrivateSyncProgress } from '#coins/aleo/bridge/private-sync.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { toError } from '#core/errors/typed-error.ts'
import type { Account } from '#core/model/account.ts'
import { SYNC_TYPE_PRIVATE } from '#core/model/account-bridge.ts'
import { updateAccountWithUpdater } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { useAppDispatch, useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'
import {
  removeShieldedSubscription,
  shieldedSyncSubscriptionsSelector,
  upsertShieldedSubscription,
} from '#renderer/shell/sync/shielded-sync.slice.ts'

const failures = new Map<string, Error>()

/** The search for an account's private coins. It goes on when the screen is left. */
export function usePrivateSync({ id }: Pick<Account, 'id'>) {
  const store = useAppStore()
  const dispatch = useAppDispatch()
  const [progress, setProgress] = useState(0)
  const isRunning = useAppSelector(state =>
    shieldedSyncSubscriptionsSelector(state).some(({ accountId }) => accountId === id),
  )
  useEffect(() => {
    const own = aleoPrivateSyncProgress.pipe(filter(({ accountId }) => accountId === id))
    const subscription = own.subscribe(report => setProgress(report.progress))
    return () => subscription.unsubscribe()
  }, [id])

  const findRunning = () =>
    shieldedSyncSubscriptionsSelector(store.getState()).find(({ accountId }) => accountId === id)

  async function start(): Promise<void> {
    const latest = store.getState().accounts.find((one): one is AleoAccount => one.id === id)
    if (!latest || findRunning()) return
    failures.delete(id)
    const end = () => void dispatch(removeShieldedSubscription(id))
    const fail = (thrown: unknown) => {
      failures.set(id, toError(thrown))
      end()
    }
    const bridge = await getAccountBridge(latest)
    if (findRunning()) return
    const config = { paginationConfig: {}, syncType: SYNC_TYPE_PRIVATE }
    const subscription = bridge.sync(latest, config).subscribe({
      next: update => void dispatch(updateAccountWithUpdater(id, update)),
      error: fail,
      complete: end,
    })
    dispatch(upsertShieldedSubscription({ accountId: id, subscription }))
  }

  function stop(): void {
    findRunning()?.subscription.unsubscribe()
    dispatch(removeShieldedSubscription(id))
  }

  return { progress, isRunning, error: isRunning ? undefined : failures.get(id), start, stop }
}
