import type { Account, AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { flattenAccounts } from './account-parts.ts'

/**
 * The account with a transaction that has just been broadcast, also in the token accounts that it
 * moves. It takes the place of the pending operation that it replaces on the chain.
 */
export function addPendingOperation(account: Account, operation: Operation): Account {
  const operations = [operation, ...(operation.subOperations ?? [])]
  const subAccounts = account.subAccounts?.map(subAccount => addOwn(subAccount, operations))
  return { ...addOwn(account, operations), ...(subAccounts && { subAccounts }) }
}

function addOwn<Holder extends AccountLike>(account: Holder, operations: Operation[]): Holder {
  const own = operations.filter(({ accountId }) => accountId === account.id)
  if (own.length === 0) return account
  const others = account.pendingOperations.filter(
    pending => !own.some(operation => isReplacedBy(pending, operation)),
  )
  return { ...account, pendingOperations: [...own, ...others] }
}

function isReplacedBy(pending: Operation, operation: Operation): boolean {
  const sequence = operation.transactionSequenceNumber
  return (
    pending.id === operation.id ||
    (sequence !== undefined && !!pending.transactionSequenceNumber?.eq(sequence)) ||
    (!!pending.hash && pending.hash === operation.transactionRaw?.replaceTxId)
  )
}

/** A pending operation that the chain has confirmed stays listed until the next sync. */
export function hasOperationsPendingConfirmation(account: AccountLike): boolean {
  return flattenAccounts([account]).some(({ pendingOperations, operations }) =>
    pendingOperations.some(pending => !operations.some(({ hash }) => hash === pending.hash)),
  )
}
