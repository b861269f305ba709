import type { Account } from '#core/model/account.ts'

/**
 * What is selected after one more account was found. Used accounts are there to be added; new ones,
 * which `isNew` tells, only where there is nothing else.
 */
export function updateSelectionAfterDiscovery(
  scannedAccounts: readonly Account[],
  existingAccounts: readonly Account[],
  selectedIds: readonly string[],
  isNew: (account: Account) => boolean,
): string[] {
  const existingIds = new Set(existingAccounts.map(({ id }) => id))
  const candidates = scannedAccounts.filter(
    ({ id }, index) =>
      !existingIds.has(id) && scannedAccounts.findIndex(one => one.id === id) === index,
  )
  if (candidates.every(isNew)) return candidates.map(({ id }) => id)
  const last = candidates.at(-1)
  return last && !isNew(last) ? [...new Set([...selectedIds, last.id])] : [...selectedIds]
}
