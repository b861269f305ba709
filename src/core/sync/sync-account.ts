import { concatAll, defer, EMPTY, type Observable, tap } from 'rxjs'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import type { Account } from '#core/model/account.ts'
import type { AccountBridge, SettledSending } from '#core/model/account-bridge.ts'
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
  /** What became of payments that were still being sent. */
  onSendingSettled?(account: Account, settled: SettledSending): void
}

/** First of all: what a payment takes must not count as free. */
async function settleSending(host: AccountSyncHost, account: Account, bridge: AccountBridge) {
  if (!account.pendingOperations.some(({ sending }) => sending)) return
  const settled = await bridge.settleSending(account.id)
  if (settled.sent.length + settled.lost.length > 0) host.onSendingSettled?.(account, settled)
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
    await settleSending(host, known, bridge)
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
