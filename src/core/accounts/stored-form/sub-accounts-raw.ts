import type { Account, TokenAccount } from '#core/model/account.ts'
import type { AccountRawHooks } from '#core/model/account-bridge.ts'
import type { TokenAccountRaw } from '#core/model/account-raw.ts'
import type { Operation } from '#core/model/operation.ts'
import { indexByHash } from '#core/operations/merge-operations.ts'
import { fromTokenAccountRaw, toTokenAccountRaw } from './token-account-raw.ts'

export async function addSubAccounts(
  account: Account,
  raws: TokenAccountRaw[],
  hooks: AccountRawHooks,
): Promise<void> {
  const subAccounts = await Promise.all(raws.map(raw => fromTokenAccountRaw(raw, hooks)))
  const known = subAccounts.filter(subAccount => subAccount !== undefined)
  account.subAccounts = known
  const pending = known.flatMap(({ pendingOperations }) => pendingOperations)
  attachByHash(account.pendingOperations, pending)
  if (known.length === raws.length) return
  account.unknownTokenAccounts = raws.filter((_, index) => !subAccounts[index])
}

export function toSubAccountsRaw(account: Account, hooks: AccountRawHooks): TokenAccountRaw[] {
  const { subAccounts = [], unknownTokenAccounts = [] } = account
  const knownIds = new Set(subAccounts.map(({ id }) => id))
  return [
    ...subAccounts.map(subAccount => toTokenAccountRaw(subAccount, hooks)),
    ...unknownTokenAccounts.filter(({ id }) => !knownIds.has(id)),
  ]
}

/** The same transactions as they affect the token accounts. */
export function addSubOperations(operations: Operation[], subAccounts: TokenAccount[] = []): void {
  if (subAccounts.length === 0) return
  attachByHash(
    operations,
    subAccounts.flatMap(subAccount => subAccount.operations),
  )
}

function attachByHash(operations: Operation[], subOperations: Operation[]): void {
  const byHash = indexByHash(subOperations)
  for (const operation of operations) {
    const own = operation.hash ? byHash.get(operation.hash) : undefined
    if (own) operation.subOperations = own
  }
}
