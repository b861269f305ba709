import { concat, concatAll, defer, EMPTY, ignoreElements, type Observable, tap } from 'rxjs'
import { addPaymentNotices, dropMistakenNotices } from '#core/accounts/payment-notices.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { listFoundPayments } from '#core/bridges/sending.ts'
import { listLostPayments } from '#core/bridges/unmade-payments.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import type { Account } from '#core/model/account.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { Operation } from '#core/model/operation.ts'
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
  /** Hears of payments without an answer that are on their way, after all. */
  onSendingSettled?(account: Account, sent: Operation[]): void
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
    const config = { paginationConfig: {}, blacklistedTokenIds, isUserRefresh }
    return concat(
      bridge.sync(account, config).pipe(tap(updater => update(host, accountId, updater))),
      defer(() => settleSending(host, accountId, bridge)).pipe(ignoreElements()),
    )
  }
  return defer(start).pipe(concatAll())
}

/** Last of all: the history may tell that the user has paid from elsewhere meanwhile. */
async function settleSending(host: AccountSyncHost, accountId: string, bridge: AccountBridge) {
  const account = host.findAccount(accountId)
  if (!account?.pendingOperations.some(({ sending }) => sending)) return
  const sent = await bridge.settleSending(accountId)
  if (sent.length > 0) host.onSendingSettled?.(account, sent)
}

function update(host: AccountSyncHost, accountId: string, updater: AccountUpdater): void {
  const sent: Operation[] = []
  host.updateAccountWithUpdater(accountId, before => {
    const after = updater(before)
    sent.push(...listFoundPayments(before, after))
    // In one change: a wallet that ends now has either the payment or the notice.
    return addPaymentNotices(dropMistakenNotices(after), listLostPayments(before, after))
  })
  const account = host.findAccount(accountId)
  if (account && sent.length > 0) host.onSendingSettled?.(account, sent)
}
