import { flattenAccounts } from '#core/accounts/account-parts.ts'
import { isInPlaceOf } from '#core/accounts/payment-pairs.ts'
import { addPendingOperation, changePendingOperations } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCost } from '#core/generic-bridge/reading/chain-balances.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { indexByHash } from '#core/operations/merge-operations.ts'
import { bringsCoins } from '#core/operations/operation-parts.ts'

// A service's list of transactions may be hours late, and go back by as much. So what it lacks may be made.

const DAY = 24 * 3_600_000

/** The account after an update. Own payments that its list has lost are pending again. */
export function keepPayments(before: Account, after: Account): Account {
  return listVanished(before, after).reduce(addPendingOperation, markCharged(before, after))
}

/**
 * Where a list is late, the balance is the first to tell that payments were made. Counted twice, they would
 * block what is left.
 */
function markCharged(before: Account, after: Account): Account {
  const known = new Map(flattenAccounts([before]).map(holder => [holder.id, holder]))
  const charged = flattenAccounts([after]).flatMap(holder => {
    const { operations, spendableBalance } = known.get(holder.id) ?? {}
    if (!spendableBalance || operations?.length !== holder.operations.length) return []
    const gone = spendableBalance.minus(holder.spendableBalance)
    return gone.gt(0) ? findCharged(holder, gone) : []
  })
  return changePendingOperations(after, operation =>
    charged.includes(operation) ? { ...operation, isCharged: true } : operation,
  )
}

/** The oldest ones that have cost so much. Few cost their whole fee. */
function findCharged({ type, pendingOperations }: AccountLike, gone: BigNumber): Operation[] {
  const open = pendingOperations.filter(one => getCost(one).gt(0)).reverse()
  const isSum = (_: Operation, index: number) => {
    const payments = open.slice(0, index + 1)
    const most = BigNumber.sum(...payments.map(getCost))
    const fees = BigNumber.sum(...payments.map(({ fee }) => fee))
    return gone.lte(most) && gone.gte(type === 'Account' ? most.minus(fees) : most)
  }
  return open.slice(0, open.findIndex(isSum) + 1)
}

function listVanished(before: Account, after: Account): Operation[] {
  const hasBegunAnew = after.blockHeight < before.blockHeight
  if (hasBegunAnew || after.operations === before.operations) return []
  const listed = indexByHash(after.operations)
  const yesterday = Date.now() - DAY
  const firstOld = before.operations.findIndex(({ date }) => date.getTime() < yesterday)
  const recent = firstOld < 0 ? before.operations : before.operations.slice(0, firstOld)
  const isCharged = after.balance.lte(before.balance)
  return recent
    .filter(
      operation =>
        !listed.has(operation.hash) &&
        isPayment(operation) &&
        !after.operations.some(other => isInPlaceOf(other, operation, after)),
    )
    .map(operation => toPending(operation, isCharged))
}

const isPayment = ({ type }: Operation): boolean => type !== 'NONE' && !bringsCoins(type)

const toPending = (operation: Operation, isCharged: boolean): Operation => ({
  ...operation,
  blockHeight: null,
  blockHash: null,
  ...(isCharged && { isCharged }),
  ...(operation.subOperations && {
    subOperations: operation.subOperations.map(part => toPending(part, isCharged)),
  }),
})
