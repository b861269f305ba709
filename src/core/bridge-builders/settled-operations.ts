import { isInPlaceOf } from '#core/accounts/payment-pairs.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { indexByHash } from '#core/operations/merge-operations.ts'

type Sender = Pick<Account, 'freshAddress'>

/**
 * The pending operations without those that the history has by now, and those whose number or coins
 * another transaction has taken. All others have an end of their own: `core/bridges/payment-end.ts`.
 */
export function dropSettledOperations(
  pending: Operation[],
  account: Sender & Pick<Account, 'operations'>,
  ownOperations: Operation[] = account.operations,
): Operation[] {
  if (pending.length === 0) return pending
  const kept = pending.filter(
    operation =>
      !indexByHash(account.operations).has(operation.hash) &&
      !indexByHash(ownOperations).has(operation.hash) &&
      // Some histories also hold what still waits, and may lose to this one.
      !account.operations.some(
        other => other.blockHeight !== null && isInPlaceOf(other, operation, account),
      ),
  )
  return kept.length === pending.length ? pending : kept
}

/** In milliseconds: no list of transactions is known to be later than two hours. */
export const LATEST_LIST = 3 * 3_600_000

/**
 * What was paid in a token, and is in a block by now: some services list tokens apart from coins, and later.
 * Until then it stays with the pending ones.
 */
export function listLateTokenPayments(
  pending: Operation[],
  { operations }: Pick<Account, 'operations'>,
  tokenOperations: Operation[],
): Operation[] {
  return pending.flatMap(payment => {
    const [made] = indexByHash(operations).get(payment.hash) ?? []
    const isLate =
      !!made?.blockHeight &&
      !made.hasFailed &&
      payment.type === 'OUT' &&
      Date.now() - made.date.getTime() < LATEST_LIST &&
      !indexByHash(tokenOperations).has(payment.hash)
    return isLate ? [{ ...payment, blockHeight: made.blockHeight, isCharged: true }] : []
  })
}
