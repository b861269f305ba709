import { flattenAccounts, listTokenAccounts } from '#core/accounts/account-parts.ts'
import type { Account } from '#core/model/account.ts'
import type { HistoryOperationRow } from './history-operation-row.ts'

// The history of some accounts only. An account stands for its token accounts too.

/** Reads "id,id", as addresses of the history page carry it. Null when it names none. */
export function parseAccountIdsParam(text: string | null | undefined): string[] | null {
  const ids = (text ?? '').split(',').flatMap(id => id.trim() || [])
  return ids.length > 0 ? ids : null
}

/** The accounts that have one of these ids, or a token account that does. */
export function filterAccountsByIds(
  accounts: readonly Account[],
  ids: ReadonlySet<string>,
): Account[] {
  return accounts.filter(account => flattenAccounts([account]).some(({ id }) => ids.has(id)))
}

export function collectAccountIdsWithSubAccounts(
  accounts: readonly Account[],
  ids: ReadonlySet<string>,
): Set<string> {
  const collected = accounts.flatMap(account =>
    ids.has(account.id)
      ? flattenAccounts([account])
      : listTokenAccounts(account).filter(({ id }) => ids.has(id)),
  )
  return new Set(collected.map(({ id }) => id))
}

export function filterRowsByAccountIds(
  rows: readonly HistoryOperationRow[],
  ids: ReadonlySet<string>,
): HistoryOperationRow[] {
  return rows.filter(({ account }) => ids.has(account.id))
}

/** Whether anything has happened in these accounts, be it shown or not. */
export function hasOperations(
  accounts: readonly Account[],
  ids: ReadonlySet<string> | null | undefined,
): boolean {
  const wanted = ids && collectAccountIdsWithSubAccounts(accounts, ids)
  return flattenAccounts([...accounts]).some(
    ({ id, operations, pendingOperations }) =>
      (!wanted || wanted.has(id)) && operations.length + pendingOperations.length > 0,
  )
}
