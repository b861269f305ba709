import { from, lastValueFrom } from 'rxjs'
import { getAccountShape as getBitcoinShape } from '#coins/bitcoin/engine/account-shape.ts'
import { listTransactions } from '#coins/bitcoin/engine/wallet-transactions.ts'
import type { GetAccountShape } from '#core/bridge-builders/account-shape.ts'
import { createAccountSync } from '#core/bridge-builders/account-sync.ts'
import type { ZcashAccount } from '../account.ts'
import { withBothSides } from './account-history.ts'
import { loadTransactionDetails } from './transaction-details.ts'

/** The transparent side, as for every chain of the Bitcoin family. */
export const getAccountShape: GetAccountShape<ZcashAccount> = async (info, syncConfig) => {
  const shape = await lastValueFrom(from(getBitcoinShape(info, syncConfig)))
  const engine = shape.bitcoinResources?.walletAccount?.xpub
  // Without a private balance there is hardly anything that the explorer cannot see.
  if (engine && info.initialAccount?.privateInfo?.ufvk)
    await loadTransactionDetails(listTransactions(engine), info.currency.id, engine.xpub)
  return shape
}

export const syncPublicBalance = createAccountSync<ZcashAccount>({
  getAccountShape,
  shouldMergeOps: false,
  postSync: ({ operations, pendingOperations }, synced) =>
    // What is known stands in the older list, which the shape has replaced.
    withBothSides({ ...synced, operations }, pendingOperations),
})
