import type { Account, AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import type { SwapHistoryEntry } from '#core/model/swap-history.ts'
import { changeHolders, flattenAccounts } from './account-parts.ts'
import { isForSame, isRepeatOf } from './payment-pairs.ts'

/**
 * The account with a transaction that is on its way, also in the token accounts that it moves. It takes
 * the place of the pending operation that it replaces on the chain, once the network has it.
 */
export function addPendingOperation(account: Account, operation: Operation): Account {
  const parts = listParts(operation)
  return changeHolders(account, holder => {
    const own = parts.filter(({ accountId }) => accountId === holder.id)
    if (own.length === 0) return holder
    // The network may still refuse what is being sent.
    const replaces = (part: Operation, pending: Operation) =>
      part.id === pending.id || (!operation.sending && isReplacedBy(pending, part))
    const others = holder.pendingOperations.filter(
      pending => !own.some(part => replaces(part, pending)),
    )
    return { ...holder, pendingOperations: [...own, ...others] }
  })
}

/** The network has taken what was being sent. What a sync has found in a block meanwhile stays there. */
export function settlePendingOperation(
  account: Account,
  sent: Operation,
  operation: Operation,
): Account {
  if (!account.pendingOperations.some(({ id }) => id === sent.id)) return account
  const [before, after] = [listParts(sent), listParts(operation)]
  const find = (wanted: string) => after[before.findIndex(({ id }) => id === wanted)]
  // A later one may be on its way to replace what the network has just taken.
  const findFaster = (pending: Operation) =>
    after.find(one => isReplacedBy(pending, one) && pending.date <= one.date)
  return changeHolders(account, holder => ({
    ...holder,
    pendingOperations: holder.pendingOperations
      .map(pending => find(pending.id) ?? pending)
      .filter(pending => after.includes(pending) || !findFaster(pending)),
    swapHistory: holder.swapHistory.map(swap => {
      const payment = holder.pendingOperations.find(({ id }) => id === swap.operationId)
      const next = payment && (find(payment.id) ?? findFaster(payment))
      return next && isForSame(payment, next) ? withPayment(swap, payment, next) : swap
    }),
  }))
}

/** Some swaps are one transaction, and its hash is their id. */
const withPayment = (swap: SwapHistoryEntry, before: Operation, now: Operation) => ({
  ...swap,
  operationId: now.id,
  ...(swap.swapId === before.hash && { swapId: now.hash }),
})

/**
 * The account without a transaction that will never happen, and without the swap that it was for. If the
 * network had taken it, that one stays: it is shown again, should the payment turn up after all.
 */
export function dropPendingOperation(account: Account, operation: Operation): Account {
  const ids = new Set(listParts(operation).map(({ id }) => id))
  return changeHolders(account, holder => ({
    ...holder,
    pendingOperations: holder.pendingOperations.filter(({ id }) => !ids.has(id)),
    swapHistory: operation.sending
      ? holder.swapHistory.filter(({ operationId }) => !ids.has(operationId))
      : holder.swapHistory,
  }))
}

const listParts = (operation: Operation): Operation[] => [
  operation,
  ...(operation.subOperations ?? []),
]

function isReplacedBy(pending: Operation, operation: Operation): boolean {
  if (pending.accountId !== operation.accountId) return false
  if (pending.hash && pending.hash === operation.transactionRaw?.replaceTxId) return true
  const sequence = operation.transactionSequenceNumber
  const hasNumber = sequence !== undefined && !!pending.transactionSequenceNumber?.eq(sequence)
  // Who pays something else with the number of a missing payment has to hear that it was never made.
  return hasNumber && (!pending.missingSince || isRepeatOf(pending, operation))
}

/** The same account when nothing changes. */
export function changePendingOperations(
  account: Account,
  change: (operation: Operation) => Operation,
): Account {
  const isSame = ({ pendingOperations }: AccountLike) =>
    pendingOperations.every(operation => change(operation) === operation)
  if (flattenAccounts([account]).every(isSame)) return account
  return changeHolders(account, holder => ({
    ...holder,
    pendingOperations: holder.pendingOperations.map(change),
  }))
}

/** Those that still hold what they take. A missing one is in nobody's way. */
export const listAwaited = ({
  pendingOperations,
}: Pick<AccountLike, 'pendingOperations'>): Operation[] =>
  pendingOperations.filter(({ missingSince }) => !missingSince)

/** Those that balances and stakes do not show yet: these are newer than a history that is late. */
export const listUncounted = (account: Pick<AccountLike, 'pendingOperations'>): Operation[] =>
  listAwaited(account).filter(({ isCharged }) => !isCharged)

/** A pending operation that the chain has confirmed stays listed until the next sync. */
export function hasOperationsPendingConfirmation(account: AccountLike): boolean {
  return flattenAccounts([account]).some(({ pendingOperations, operations }) =>
    pendingOperations.some(pending => !operations.some(({ hash }) => hash === pending.hash)),
  )
}
