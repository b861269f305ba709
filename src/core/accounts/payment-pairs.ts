import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'

// What two payments have to do with each other.

type Sender = Pick<Account, 'freshAddress'>

/**
 * Whether both pay the same one, in the same asset and whatever sum. A cancellation does not: it goes to the
 * sender.
 */
export function isForSame(one: Operation, other: Operation): boolean {
  const [first, second] = [getPurpose(one), getPurpose(other)]
  return (
    first.accountId === second.accountId &&
    first.type === second.type &&
    !first.recipients.length === !second.recipients.length &&
    first.recipients.every(recipient => second.recipients.includes(recipient))
  )
}

/** Whether one is the other once more. Their fees may differ, and only some sums hold them. */
export function isRepeatOf(one: Operation, other: Operation): boolean {
  const [first, second] = [getPurpose(one), getPurpose(other)]
  // At an exchange, many people share one address. Not every history tells memos.
  const [memo, otherMemo] = [first.extra?.memo, second.extra?.memo]
  const isForAnother = memo && otherMemo && String(memo) !== String(otherMemo)
  return isSameSum(first, second) && !isForAnother && isForSame(one, other)
}

export const isSameSum = (one: Operation, other: Operation): boolean =>
  one.value.eq(other.value) || one.value.minus(one.fee).eq(other.value.minus(other.fee))

/**
 * What was paid. Histories name a token's contract as the recipient of the coin's own record, which only
 * holds the fee.
 */
export const getPurpose = (operation: Operation): Operation =>
  operation.subOperations?.find(({ type }) => type === 'OUT') ?? operation

/** Whether another transaction has the number of the operation, or spends one of its coins. */
export function isInPlaceOf(other: Operation, operation: Operation, account: Sender): boolean {
  const { hash, transactionSequenceNumber: sequence } = operation
  if (other.hash === hash) return false
  if (sequence && isSentWith(other, account, sequence)) return true
  const spent = listInputs(operation)
  return spent.length > 0 && listInputs(other).some(input => spent.includes(input))
}

/** Whether it takes a number or coins. Of two that take the same, the chain makes only one. */
export const hasPlace = (operation: Operation): boolean =>
  !!operation.transactionSequenceNumber || listInputs(operation).length > 0

/** What it spends, on chains that know coins. */
const listInputs = ({ extra }: Operation): readonly string[] => extra?.inputs ?? []

/** Incoming operations carry the sequence number of their sender. */
function isSentWith(
  operation: Operation,
  { freshAddress }: Sender,
  sequence: NonNullable<Operation['transactionSequenceNumber']>,
): boolean {
  return (
    !!operation.transactionSequenceNumber?.eq(sequence) && operation.senders.includes(freshAddress)
  )
}
