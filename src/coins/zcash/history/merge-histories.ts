import type { Operation } from '#core/model/operation.ts'
import { encodeOperationId } from '#core/operations/operation-id.ts'
import { getSignedAmount } from '#core/operations/operation-parts.ts'

/**
 * One list of what both balances saw, newest first. A transaction that concerns both stands there
 * once, as the transparent operation, with what it did to the account as a whole.
 */
export function mergeShieldedAndTransparentOperations(
  transparent: Operation[],
  shielded: Operation[],
): Operation[] {
  const byHash = new Map(shielded.map(operation => [operation.hash, operation]))
  const merged = transparent.map(operation => {
    const other = byHash.get(operation.hash)
    byHash.delete(operation.hash)
    return other ? joinOperations(operation, other) : operation
  })
  return [...merged, ...byHash.values()].sort(
    (one, other) => other.date.getTime() - one.date.getTime(),
  )
}

function joinOperations(transparent: Operation, shielded: Operation): Operation {
  const extra = { ...shielded.extra, ...transparent.extra }
  const recipients = transparent.recipients.length ? transparent.recipients : shielded.recipients
  const moved = getSignedAmount(shielded)
  if (moved.isZero()) return { ...transparent, recipients, extra }
  // Coins that only changed the balance cost their fee.
  const total = getSignedAmount(transparent).plus(moved)
  const fee = transparent.type === 'IN' ? shielded.fee : transparent.fee
  const type = total.gt(0) ? 'IN' : total.abs().gt(fee) ? 'OUT' : 'FEES'
  const id = encodeOperationId(transparent.accountId, transparent.hash, type)
  const cost = type === 'FEES' ? total.abs() : fee
  return { ...transparent, id, type, value: total.abs(), fee: cost, recipients, extra }
}
