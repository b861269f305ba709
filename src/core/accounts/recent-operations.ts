import type { Account, AccountLike } from '#core/model/account.ts'
import type { BalanceMovement } from '#core/model/balance-history.ts'
import type { Operation } from '#core/model/operation.ts'
import { getBalanceChange } from '#core/operations/operation-parts.ts'
import { changeHolders } from './account-parts.ts'
import { dateSwaps } from './swap-payments.ts'

const ALWAYS_KEPT = 500
const KEPT_FOR = 366 * 24 * 60 * 60 * 1000

/**
 * The account as it is stored: with its newest operations and those of the last year. A sync from
 * the first block brings the others back.
 */
export function withRecentOperations(account: Account, now = Date.now()): Account {
  const isRecent = ({ date }: Operation, index: number) =>
    index < ALWAYS_KEPT || now - date.getTime() < KEPT_FOR
  return changeHolders(account, holder => {
    const dropped = holder.operations.filter((one, index) => !isRecent(one, index))
    return {
      ...holder,
      operations: holder.operations.filter(isRecent),
      olderMovements: [...listOlderMovements(holder), ...dropped.map(toMovement).reverse()],
      swapHistory: dateSwaps(holder, account.operations),
    }
  })
}

/** Oldest first. Once a sync has read all operations again, none is left. */
export function listOlderMovements({
  olderMovements = [],
  operations,
  operationsCount,
}: AccountLike): BalanceMovement[] {
  return olderMovements.slice(0, Math.max(0, operationsCount - operations.length))
}

export const toMovement = (operation: Operation): BalanceMovement => [
  operation.date.getTime(),
  getBalanceChange(operation).toNumber(),
]
