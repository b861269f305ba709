import { fromEvent, lastValueFrom, reduce, takeUntil } from 'rxjs'
import type { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import type { Account } from '#core/model/account.ts'

export type AccountSources = {
  getAccountBridge: typeof getAccountBridge
  bridgeCache: {
    hydrateCurrency(currency: CryptoCurrency): Promise<unknown>
    prepareCurrency(currency: CryptoCurrency): Promise<unknown>
  }
  blacklistedTokenIds: string[]
}

/** The account as its chain knows it now, beside the one in the store. */
export async function readAccount(
  account: Account,
  { getAccountBridge, bridgeCache, blacklistedTokenIds }: AccountSources,
  signal = new AbortController().signal,
): Promise<Account> {
  await bridgeCache.hydrateCurrency(account.currency)
  await bridgeCache.prepareCurrency(account.currency)
  const bridge = await getAccountBridge(account)
  signal.throwIfAborted()
  const updates = bridge.sync(account, { paginationConfig: {}, blacklistedTokenIds })
  const read = await lastValueFrom(
    updates.pipe(
      takeUntil(fromEvent(signal, 'abort')),
      reduce((latest, update) => update(latest), account),
    ),
  )
  signal.throwIfAborted()
  return read
}
