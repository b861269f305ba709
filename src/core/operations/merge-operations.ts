import type { TokenAccount } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'

/** Services date an operation by when they saw it, until its block has settled. */
const SAME_DATE = 30 * 60 * 1000

/**
 * One list, newest first, with one operation for each id. An operation that has not changed stays
 * the same object, and the known list stays when nothing in it has: screens compare by identity.
 */
export function mergeOperations(
  known: readonly Operation[],
  fetched: readonly Operation[],
): Operation[] {
  const news = new Map(fetched.map(operation => [operation.id, operation]))
  const kept = known.filter(operation => {
    const other = news.get(operation.id)
    if (!other) return true
    if (!isSameOperation(operation, other)) return false
    news.delete(operation.id)
    return true
  })
  return news.size === 0 ? (known as Operation[]) : insertByDate(kept, [...news.values()])
}

/** The new list is whole. It is made of the known objects where they have not changed. */
export function replaceOperations(known: Operation[], operations: Operation[]): Operation[] {
  const ids = new Set(operations.map(({ id }) => id))
  const remaining = known.every(({ id }) => ids.has(id))
    ? known
    : known.filter(({ id }) => ids.has(id))
  return mergeOperations(remaining, operations)
}

/** News are few and mostly on top: what lies below the last of them is copied as it is. */
function insertByDate(known: readonly Operation[], news: Operation[]): Operation[] {
  const merged: Operation[] = []
  let next = 0
  for (const operation of news.sort((a, b) => b.date.getTime() - a.date.getTime())) {
    for (let newer = known[next]; newer && newer.date > operation.date; newer = known[next]) {
      merged.push(newer)
      next++
    }
    merged.push(operation)
  }
  return merged.concat(known.slice(next))
}

/** Sub-operations do not count: many families add them only after merging. */
function isSameOperation(a: Operation, b: Operation): boolean {
  return (
    a === b ||
    (a.blockHeight === b.blockHeight &&
      Math.abs(a.date.getTime() - b.date.getTime()) < SAME_DATE &&
      a.value.eq(b.value) &&
      a.fee.eq(b.fee) &&
      !a.hasFailed === !b.hasFailed &&
      a.transactionSequenceNumber?.toFixed() === b.transactionSequenceNumber?.toFixed() &&
      haveSameItems(a.senders, b.senders) &&
      haveSameItems(a.recipients, b.recipients) &&
      (a.nftOperations?.length ?? 0) === (b.nftOperations?.length ?? 0) &&
      // Explorers find out later what contracts moved.
      (a.internalOperations?.length ?? 0) === (b.internalOperations?.length ?? 0))
  )
}

function haveSameItems(a: readonly string[], b: readonly string[]): boolean {
  return a.length === b.length && a.every((item, index) => item === b[index])
}

/** The operations of token accounts that belong to one transaction. */
export function getSubOperationsForHash(
  hash: string,
  subAccounts: readonly TokenAccount[],
): Operation[] {
  return subAccounts.flatMap(({ operations }) => indexByHash(operations).get(hash) ?? [])
}

const indexes = new WeakMap<readonly Operation[], Map<string, Operation[]>>()

/** Kept with the list, because callers ask for one transaction after another. */
export function indexByHash(operations: readonly Operation[]): Map<string, Operation[]> {
  const known = indexes.get(operations)
  if (known) return known
  const index = new Map<string, Operation[]>()
  for (const operation of operations) {
    const sameHash = index.get(operation.hash)
    if (sameHash) sameHash.push(operation)
    else index.set(operation.hash, [operation])
  }
  indexes.set(operations, index)
  return index
}
