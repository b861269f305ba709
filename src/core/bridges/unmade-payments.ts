import { isInPlaceOf, isRepeatOf } from '#core/accounts/payment-pairs.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { indexByHash } from '#core/operations/merge-operations.ts'
import { listPayments } from './payment-end.ts'

/**
 * The payments that an update of a sync has given up, or that another one has displaced. The user may count
 * them as made, unless the same was paid once more. What a family drops by itself was made, and so was what
 * the balance tells of.
 */
export function listLostPayments(before: Account, after: Account): Operation[] {
  const payments = listPayments(before)
  const isJudged = after.lastSyncDate.getTime() === before.lastSyncDate.getTime()
  const waiting = new Set(listPayments(after).map(({ hash }) => hash))
  const isGone = ({ hash, isCharged }: Operation) =>
    !isCharged && !waiting.has(hash) && !indexByHash(after.operations).has(hash)
  const isRepeated = (operation: Operation, since: number) =>
    [...after.pendingOperations, ...after.operations].some(
      other => other.date.getTime() >= since && isRepeatOf(operation, other),
    )
  // Of its own payments, the wallet knows more than the history: which one they replace, above all.
  const findOwn = (made: Operation) => payments.find(({ hash }) => hash === made.hash) ?? made
  const isDisplaced = (operation: Operation) =>
    after.operations.some(
      other =>
        other.blockHeight !== null &&
        isInPlaceOf(other, operation, after) &&
        !isMeantFor(findOwn(other), operation),
    )
  return payments.filter(
    operation =>
      isGone(operation) &&
      (isJudged
        ? operation.missingSince && !isRepeated(operation, operation.missingSince)
        : isDisplaced(operation)),
  )
}

/** The same payment with a higher fee; or one of the two is a cancellation, which goes to the sender. */
function isMeantFor(other: Operation, operation: Operation): boolean {
  // Where histories leave out what only comes back, it has no recipient.
  const isCancellation = ({ type, senders, recipients }: Operation) =>
    recipients.length > 0 ? recipients.every(one => senders.includes(one)) : type === 'FEES'
  const replaces = (one: Operation, first: Operation) =>
    one.transactionRaw?.replaceTxId === first.hash
  return (
    isRepeatOf(operation, other) ||
    replaces(other, operation) ||
    replaces(operation, other) ||
    isCancellation(other) ||
    isCancellation(operation)
  )
}
