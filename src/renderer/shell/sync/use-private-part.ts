import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { toError } from '#core/errors/typed-error.ts'
import type { Account } from '#core/model/account.ts'
import { SYNC_TYPE_PRIVATE } from '#core/model/account-bridge.ts'
import { accountSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { updateAccountWithUpdater } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import {
  removeShieldedSubscription,
  shieldedSyncSubscriptionsSelector,
  upsertShieldedSubscription,
} from './shielded-sync.slice.ts'

type Search = {
  /** Asked once the family's code is there. */
  isWanted?(): boolean
  onError(error: Error): void
  onComplete?(): void
}

export const usePrivatePart = ({ id }: { id: string }) => openPrivatePart(useAppStore(), id)

/** The search for an account's private coins: one at a time, which goes on when the screen is left. */
export function openPrivatePart(store: ReturnType<typeof useAppStore>, id: string) {
  const { dispatch } = store
  const findRunning = () =>
    shieldedSyncSubscriptionsSelector(store.getState()).find(({ accountId }) => accountId === id)
  const end = () => void dispatch(removeShieldedSubscription(id))

  return {
    /** As it is now: the screen may show an account that has changed since. */
    findLatest: () => accountSelector(store.getState(), id),
    isRunning: () => !!findRunning(),

    async search(account: Account, { isWanted, onError, onComplete }: Search): Promise<void> {
      const fail = (thrown: unknown) => {
        onError(toError(thrown))
        end()
      }
      try {
        const bridge = await getAccountBridge(account)
        if (findRunning() || isWanted?.() === false) return
        const config = { paginationConfig: {}, syncType: SYNC_TYPE_PRIVATE }
        const subscription = bridge.sync(account, config).subscribe({
          next: update => void dispatch(updateAccountWithUpdater(id, update)),
          error: fail,
          complete() {
            end()
            onComplete?.()
          },
        })
        dispatch(upsertShieldedSubscription({ accountId: id, subscription }))
      } catch (error) {
        fail(error)
      }
    },

    stop(): void {
      findRunning()?.subscription.unsubscribe()
      end()
    },
  }
}
