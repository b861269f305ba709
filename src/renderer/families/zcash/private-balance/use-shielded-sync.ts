import type { ZcashAccount } from '#coins/zcash/account.ts'
import { isZcashCurrencyId } from '#coins/zcash/network.ts'
import { createPrivateInfo, type ZcashPrivateInfo } from '#coins/zcash/private-info.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { toError } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import type { AccountLike } from '#core/model/account.ts'
import { SYNC_TYPE_PRIVATE } from '#core/model/account-bridge.ts'
import { updateAccountWithUpdater } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { useAppDispatch, useAppStore } from '#renderer/shell/store/use-store.ts'
import {
  removeShieldedSubscription,
  shieldedSyncSubscriptionsSelector,
  upsertShieldedSubscription,
} from '#renderer/shell/sync/shielded-sync.slice.ts'
import { trackFirstSyncFailure } from './first-sync.ts'

export function updatePrivateInfo({ id }: { id: string }, patch: Partial<ZcashPrivateInfo>) {
  return updateAccountWithUpdater(id, (account: ZcashAccount) => ({
    ...account,
    privateInfo: { ...(account.privateInfo ?? createPrivateInfo()), ...patch },
  }))
}

/** Starts and stops the scan of one account's private balance. It goes on when the screen is left. */
export function useShieldedSync(account: AccountLike) {
  const store = useAppStore()
  const dispatch = useAppDispatch()
  const saveSyncState = (patch: Partial<ZcashPrivateInfo>) =>
    void dispatch(updatePrivateInfo(account, patch))

  // The screen may show an account that has changed since.
  const findLatest = (): ZcashAccount | undefined => {
    const latest = store.getState().accounts.find(({ id }) => id === account.id)
    return latest && isZcashCurrencyId(latest.currency.id) ? latest : undefined
  }
  const findRunning = () =>
    shieldedSyncSubscriptionsSelector(store.getState()).find(
      ({ accountId }) => accountId === account.id,
    )

  async function startShieldedSync(): Promise<void> {
    const latest = findLatest()
    const isRunning = findRunning() || latest?.privateInfo?.syncState === 'running'
    if (!latest?.privateInfo?.ufvk || isRunning) return
    const { id } = latest
    saveSyncState({ syncState: 'running', progress: 0, lastSyncError: null })
    const fail = (thrown: unknown) => {
      log('zcash', `Zcash shielded sync error: ${toError(thrown).message}`)
      dispatch(removeShieldedSubscription(id))
      saveSyncState({ syncState: 'stopped', progress: 0 })
      trackFirstSyncFailure(id)
    }
    try {
      const bridge = await getAccountBridge(latest)
      // The user may have stopped it while the family's code was loading.
      if (findLatest()?.privateInfo?.syncState !== 'running') return
      const config = { paginationConfig: {}, syncType: SYNC_TYPE_PRIVATE }
      const subscription = bridge.sync(latest, config).subscribe({
        next: updater => void dispatch(updateAccountWithUpdater(id, updater)),
        error: fail,
        complete() {
          log('zcash', `Zcash shielded sync completed on account ${id}`)
          dispatch(removeShieldedSubscription(id))
        },
      })
      dispatch(upsertShieldedSubscription({ accountId: id, subscription }))
    } catch (error) {
      fail(error)
    }
  }

  function stopShieldedSync(): void {
    if (!findLatest()) return
    const running = findRunning()
    running?.subscription.unsubscribe()
    if (running) dispatch(removeShieldedSubscription(account.id))
    saveSyncState({ syncState: 'stopped', progress: 0, lastSyncError: null })
  }

  return { saveSyncState, startShieldedSync, stopShieldedSync }
}
