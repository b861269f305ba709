import { defer, from, map } from 'rxjs'
import { decodeAccountId, encodeAccountId } from '#core/accounts/account-id.ts'
import { EMPTY_BALANCE_HISTORY_CACHE } from '#core/accounts/balance-history-cache.ts'
import type { Account } from '#core/model/account.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import {
  applyAccountShape,
  checkShape,
  type GetAccountShape,
  type ShapeOptions,
} from './account-shape.ts'

export type AccountSyncOptions<A extends Account> = ShapeOptions & {
  getAccountShape: GetAccountShape<A>
  /** The last word on a synced account. */
  postSync?(initialAccount: A, syncedAccount: A): A
}

/** The `sync` of an account bridge, from the one function that reads the family's chain. */
export function createAccountSync<A extends Account = Account>({
  getAccountShape,
  postSync = (_initialAccount, syncedAccount) => syncedAccount,
  shouldMergeOps,
}: AccountSyncOptions<A>): AccountBridge<TransactionCommon, A>['sync'] {
  return (account, syncConfig) => {
    const initialAccount = withCurrentId(account)
    const info = {
      currency: account.currency,
      index: account.index,
      address: account.freshAddress,
      derivationPath: account.freshAddressPath,
      derivationMode: account.derivationMode,
      initialAccount,
      rest: {},
    }
    return defer(() => from(getAccountShape(info, syncConfig))).pipe(
      map(checkShape<A>),
      map(shape => (latest: Account) => {
        const before = withCurrentId(latest as A)
        return postSync(before, applyAccountShape(before, shape, { shouldMergeOps }))
      }),
    )
  }
}

/** Ids of older versions are replaced. Operations carry their account's id, so they are read anew. */
function withCurrentId<A extends Account>(account: A): A {
  const id = encodeAccountId({ ...decodeAccountId(account.id), type: 'js', version: '2' })
  if (id === account.id) return account
  return {
    ...account,
    id,
    operations: [],
    operationsCount: 0,
    pendingOperations: [],
    subAccounts: [],
    balanceHistoryCache: EMPTY_BALANCE_HISTORY_CACHE,
  }
}
