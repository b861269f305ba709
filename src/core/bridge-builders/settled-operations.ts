import { getEnv } from '#core/env/env.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { indexByHash } from '#core/operations/merge-operations.ts'

/**
 * The pending operations that the chain can still confirm. The others are in a block by now, or
 * another transaction with their sequence number is, or they have expired or waited for too long.
 * How long one of the `awaited` hashes waits does not matter, nor one that was perhaps never sent.
 */
export function dropSettledOperations(
  pending: Operation[],
  account: Pick<Account, 'freshAddress' | 'operations' | 'blockHeight'>,
  ownOperations: Operation[] = account.operations,
  awaited: ReadonlySet<string> = new Set(),
): Operation[] {
  if (pending.length === 0) return pending
  const kept = pending.filter(operation => {
    const { hash, transactionSequenceNumber: sequence, validUntilHeight = Infinity } = operation
    return (
      (awaited.has(hash) || !!operation.sending || !isOverdue(operation)) &&
      account.blockHeight <= validUntilHeight &&
      !indexByHash(account.operations).has(hash) &&
      !indexByHash(ownOperations).has(hash) &&
      !(sequence && account.operations.some(other => isSentWith(other, account, sequence)))
    )
  })
  return kept.length === pending.length ? pending : kept
}

/**
 * Whether a pending operation has waited for so long that the chain may have forgotten it. One that
 * names its last block can be confirmed until then.
 */
export function isOverdue({ date, validUntilHeight }: Operation): boolean {
  if (validUntilHeight !== undefined) return false
  return Date.now() - date.getTime() > getEnv('OPERATION_OPTIMISTIC_RETENTION')
}

/** Incoming operations carry the sequence number of their sender. */
export function isSentWith(
  operation: Operation,
  { freshAddress }: Pick<Account, 'freshAddress'>,
  sequence: NonNullable<Operation['transactionSequenceNumber']>,
): boolean {
  return (
    !!operation.transactionSequenceNumber?.eq(sequence) && operation.senders.includes(freshAddress)
  )
}
