import { getPurpose, isInPlaceOf, isRepeatOf } from '#core/accounts/payment-pairs.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { indexByHash } from '#core/operations/merge-operations.ts'
import { listPayments } from './payment-end.ts'

/**
 * The payments that an update of a sync has given up, or that another one has displaced. The user may count
 * them as made, unless the same was paid once more. What a family drops by itself was made, and so was what
 * was given up though the balance tells of it.
 */
export function listLostPayments(before: Account, after: Account): Operation[] {
  const payments = listPayments(before)
  const isJudged = after.lastSyncDate.getTime() === before.lastSyncDate.getTime()
  const waiting = new Set(listPayments(after).map(({ hash }) => hash))
  const isGone = ({ hash }: Operation) =>
    !waiting.has(hash) && !indexByHash(after.operations).has(hash)
  const isGivenUp = (operation: Operation) => {
    const { missingSince, isCharged, sending } = operation
    if (!missingSince || isCharged) return false
    // Who has no answer may pay again at once, perhaps from another installation.
    const since = sending?.since ?? missingSince
    return ![...after.pendingOperations, ...after.operations].some(
      other => other.date.getTime() >= since && isRepeatOf(operation, other),
    )
  }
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
    operation => isGone(operation) && (isJudged ? isGivenUp(operation) : isDisplaced(operation)),
  )
}

/** The same payment with a higher fee; or one of the two is a cancellation, which goes to the sender. */
function isMeantFor(other: Operation, operation: Operation): boolean {
  // Where histories leave out what only comes back, it has no recipient. A stake may name its owner.
  const isCancellation = (one: Operation) => {
    const { type, senders, recipients } = getPurpose(one)
    const isForSender = recipients.every(recipient => senders.includes(recipient))
    return isForSender && (type === 'FEES' || (type === 'OUT' && recipients.length > 0))
  }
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
