import { flattenAccounts } from '#core/accounts/account-parts.ts'
import { isInPlaceOf, isSameSum } from '#core/accounts/payment-pairs.ts'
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
  const changed = flattenAccounts([after]).flatMap(holder => {
    const earlier = known.get(holder.id)
    if (!earlier) return []
    if (earlier.operations.length !== holder.operations.length) return findMistaken(earlier, holder)
    const gone = earlier.spendableBalance.minus(holder.spendableBalance)
    return gone.gt(0) ? findCharged(holder, gone) : []
  })
  return changePendingOperations(after, operation => {
    if (!changed.includes(operation)) return operation
    const { isCharged, ...open } = operation
    return isCharged ? open : { ...open, isCharged: true }
  })
}

/** Those for which another payment was taken, as the list tells now: one of another installation, perhaps. */
function findMistaken(before: AccountLike, after: AccountLike): Operation[] {
  const isCharged = (one: Operation) => one.isCharged && one.blockHeight === null
  const charged = after.pendingOperations.filter(isCharged)
  if (charged.length === 0) return []
  const explained = before.pendingOperations.filter(isCharged).map(({ hash }) => hash)
  const isNew = ({ hash }: Operation) =>
    !indexByHash(before.operations).has(hash) && !explained.includes(hash)
  const news = after.operations.filter(one => isPayment(one) && isNew(one))
  return charged.filter(one => news.some(other => isSameSum(one, other)))
}

/** The oldest ones that have cost so much. Few cost their whole fee. */
function findCharged(holder: AccountLike, gone: BigNumber): Operation[] {
  const open = holder.pendingOperations.filter(one => getCost(one).gt(0)).reverse()
  // Some tokens pay fees, too: in an operation of its own.
  const paysFee = ({ type }: Operation) => holder.type === 'Account' || type === 'FEES'
  const isSum = (_: Operation, index: number) => {
    const payments = open.slice(0, index + 1)
    const most = BigNumber.sum(...payments.map(getCost))
    const fees = BigNumber.sum(0, ...payments.filter(paysFee).map(({ fee }) => fee))
    return gone.lte(most) && gone.gte(most.minus(fees))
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
