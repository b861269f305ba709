import { getEnv } from '#core/env/env.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { indexByHash } from '#core/operations/merge-operations.ts'

/**
 * The pending operations that the chain can still confirm. The others are in a block by now, or
 * another transaction with their sequence number is, or they have expired or waited for too long.
 */
export function dropSettledOperations(
  pending: Operation[],
  account: Pick<Account, 'freshAddress' | 'operations' | 'blockHeight'>,
  ownOperations: Operation[] = account.operations,
  now = Date.now(),
): Operation[] {
  if (pending.length === 0) return pending
  const oldestDate = now - getEnv('OPERATION_OPTIMISTIC_RETENTION')
  const kept = pending.filter(
    ({ hash, date, transactionSequenceNumber: sequence, validUntilHeight = Infinity }) =>
      date.getTime() >= oldestDate &&
      account.blockHeight <= validUntilHeight &&
      !indexByHash(account.operations).has(hash) &&
      !indexByHash(ownOperations).has(hash) &&
      !(sequence && account.operations.some(other => isSentWith(other, account, sequence))),
  )
  return kept.length === pending.length ? pending : kept
}

/** Incoming operations carry the sequence number of their sender. */
function isSentWith(
  operation: Operation,
  { freshAddress }: Pick<Account, 'freshAddress'>,
  sequence: NonNullable<Operation['transactionSequenceNumber']>,
): boolean {
  return (
    !!operation.transactionSequenceNumber?.eq(sequence) && operation.senders.includes(freshAddress)
  )
}
