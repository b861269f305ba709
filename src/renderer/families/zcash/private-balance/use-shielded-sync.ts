import type { ZcashAccount } from '#coins/zcash/account.ts'
import { isZcashCurrencyId } from '#coins/zcash/network.ts'
import { createPrivateInfo, type ZcashPrivateInfo } from '#coins/zcash/private-info.ts'
import { log } from '#core/log/log.ts'
import type { AccountLike } from '#core/model/account.ts'
import { updateAccountWithUpdater } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { usePrivatePart } from '#renderer/shell/sync/use-private-part.ts'
import { trackFirstSyncFailure } from './first-sync.ts'

export function updatePrivateInfo({ id }: { id: string }, patch: Partial<ZcashPrivateInfo>) {
  return updateAccountWithUpdater(id, (account: ZcashAccount) => ({
    ...account,
    privateInfo: { ...(account.privateInfo ?? createPrivateInfo()), ...patch },
  }))
}

/** Starts and stops the scan of one account's private balance. */
export function useShieldedSync(account: AccountLike) {
  const dispatch = useAppDispatch()
  const part = usePrivatePart(account)
  const saveSyncState = (patch: Partial<ZcashPrivateInfo>) =>
    void dispatch(updatePrivateInfo(account, patch))

  const findLatest = (): ZcashAccount | undefined => {
    const latest = part.findLatest()
    return latest && isZcashCurrencyId(latest.currency.id) ? latest : undefined
  }
  const isSaidToRun = () => findLatest()?.privateInfo?.syncState === 'running'

  async function startShieldedSync(): Promise<void> {
    const latest = findLatest()
    if (!latest?.privateInfo?.ufvk || part.isRunning() || isSaidToRun()) return
    saveSyncState({ syncState: 'running', progress: 0, lastSyncError: null })
    await part.search(latest, {
      // The user may have stopped it meanwhile.
      isWanted: isSaidToRun,
      onError({ message }) {
        log('zcash', `Zcash shielded sync error: ${message}`)
        saveSyncState({ syncState: 'stopped', progress: 0 })
        trackFirstSyncFailure(latest.id)
      },
      onComplete: () => log('zcash', `Zcash shielded sync completed on account ${latest.id}`),
    })
  }

  function stopShieldedSync(): void {
    if (!findLatest()) return
    part.stop()
    saveSyncState({ syncState: 'stopped', progress: 0, lastSyncError: null })
  }

  return { saveSyncState, startShieldedSync, stopShieldedSync }
}
