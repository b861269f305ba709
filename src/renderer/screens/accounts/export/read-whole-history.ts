import { flattenAccounts } from '#core/accounts/account-parts.ts'
import { isUpToDateAccount } from '#core/accounts/account-state.ts'
import type { Account } from '#core/model/account.ts'
import { type AccountSources, readAccount } from '#core/sync/read-account.ts'

type WholeHistory = {
  account: Account
  /** False when its chain lists less than the wallet has seen. */
  isWhole: boolean
}

/** The account with the old operations, too, which are not stored. Asks its chain only where it must. */
export async function readWholeHistory(
  known: Account,
  sources: AccountSources,
  signal?: AbortSignal,
): Promise<WholeHistory> {
  if (hasAllOf(known, known)) {
    const account = isUpToDateAccount(known) ? known : await readAccount(known, sources, signal)
    return { account, isWhole: true }
  }
  // So a sync reads from the first block. An emptied account would lose what its service lists no more.
  const toReadAnew = { ...known, syncHash: 'anew', blockHeight: 0 }
  const account = await readAccount(toReadAnew, sources, signal)
  return { account, isWhole: hasAllOf(account, known) }
}

function hasAllOf(account: Account, known: Account): boolean {
  const lengths = new Map(flattenAccounts([account]).map(one => [one.id, one.operations.length]))
  return flattenAccounts([known]).every(
    ({ id, operationsCount }) => (lengths.get(id) ?? operationsCount) >= operationsCount,
  )
}
