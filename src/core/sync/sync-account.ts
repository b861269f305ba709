import { concatAll, defer, EMPTY, type Observable, tap } from 'rxjs'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import type { Account } from '#core/model/account.ts'
import { tryPausedServices } from '#core/network/service-pauses.ts'

export type AccountUpdater = (account: Account) => Account

export type AccountSyncHost = {
  findAccount(id: string): Account | undefined
  /** Applies the updater to the account as it is by then. */
  updateAccountWithUpdater(accountId: string, updater: AccountUpdater): void
  /** Restores what the currency's accounts share, as it was kept. */
  hydrateCurrency(currency: CryptoCurrency): Promise<unknown>
  /** Brings it up to date. */
  prepareCurrency(currency: CryptoCurrency): Promise<unknown>
  getBlacklistedTokenIds(): string[] | undefined
}

/** Brings one account up to date with its chain. An account that is gone needs nothing. */
export function syncAccount(
  host: AccountSyncHost,
  accountId: string,
  isUserRefresh = false,
): Observable<unknown> {
  const start = async () => {
    if (isUserRefresh) tryPausedServices()
    const known = host.findAccount(accountId)
    if (!known) return EMPTY
    await host.hydrateCurrency(known.currency)
    await host.prepareCurrency(known.currency)
    const bridge = await getAccountBridge(known)
    // It may have changed, or gone, while all this loaded.
    const account = host.findAccount(accountId)
    const blacklistedTokenIds = host.getBlacklistedTokenIds()
    if (!account) return EMPTY
    return bridge.sync(account, { paginationConfig: {}, blacklistedTokenIds, isUserRefresh })
  }
  return defer(start).pipe(
    concatAll(),
    tap(updater => host.updateAccountWithUpdater(accountId, updater)),
  )
}
