import { recomputeBalanceHistoryCaches } from '#core/accounts/balance-history-cache.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { isOverdue } from '#core/bridge-builders/settled-operations.ts'
import type { Operation } from '#core/model/operation.ts'
import { mergeOperations } from '#core/operations/merge-operations.ts'
import {
  type AleoAccount,
  type AleoResources,
  getPrivateBalance,
  isPrivateOperation,
  listSpentRecords,
  type PrivateRecord,
} from '../account.ts'

const isPublic = (operation: Operation) => !isPrivateOperation(operation)

/**
 * What everybody can see of the account. The generic bridge knows nothing else: with the private coins, it
 * would take the chain's balance for a new one, and payments that wait for free money.
 */
export function getPublicPart(account: AleoAccount): AleoAccount {
  const hidden = getPrivateBalance(account)
  const operations = account.operations.filter(isPublic)
  return {
    ...account,
    balance: BigNumber.max(0, account.balance.minus(hidden)),
    spendableBalance: BigNumber.max(0, account.spendableBalance.minus(hidden)),
    operations,
    operationsCount: account.operationsCount - (account.operations.length - operations.length),
    pendingOperations: account.pendingOperations.filter(isPublic),
  }
}

export type PrivatePart = {
  resources: AleoResources | undefined
  operations: Operation[]
  pendingOperations: Operation[]
}

export const getPrivatePart = (account: AleoAccount): PrivatePart => ({
  resources: account.aleoResources,
  operations: account.operations.filter(isPrivateOperation),
  pendingOperations: account.pendingOperations.filter(isPrivateOperation),
})

export function joinParts(
  account: AleoAccount,
  { resources, operations, pendingOperations }: PrivatePart,
): AleoAccount {
  if (!resources) return account
  const hidden = resources.privateBalance ?? 0
  const joined: AleoAccount = {
    ...account,
    aleoResources: resources,
    balance: account.balance.plus(hidden),
    spendableBalance: account.spendableBalance.plus(hidden),
    operations: mergeOperations(nameParties(account, operations), operations),
    operationsCount: account.operationsCount + operations.length,
    pendingOperations: [...pendingOperations, ...account.pendingOperations].sort(
      (a, b) => b.date.getTime() - a.date.getTime(),
    ),
    used: account.used || operations.length > 0,
  }
  return { ...joined, balanceHistoryCache: recomputeBalanceHistoryCaches(joined) }
}

/** Only the private side tells that coins came from the account's other balance, or went there. */
function nameParties({ operations, freshAddress: own }: AleoAccount, hidden: Operation[]) {
  const hashes = new Set(hidden.map(({ hash }) => hash))
  const nameOwn = (addresses: string[]) => (addresses.length > 0 ? addresses : [own])
  return operations.map(operation => {
    const { type, hash, senders, recipients } = operation
    const isMove = (type === 'IN' || type === 'OUT') && hashes.has(hash)
    if (!isMove || (senders.length > 0 && recipients.length > 0)) return operation
    return { ...operation, senders: nameOwn(senders), recipients: nameOwn(recipients) }
  })
}

/**
 * Those that may still happen. The chain's list of a sender has no private payments, so that the name of
 * one whose answer was lost stays unknown: its records tell whether it was made.
 */
export function dropSettled(pending: Operation[], unspent: PrivateRecord[]): Operation[] {
  const free = new Set(unspent.map(({ commitment }) => commitment))
  return pending.filter(
    one =>
      listSpentRecords(one).some(commitment => free.has(commitment)) &&
      (!!one.sending || !isOverdue(one)),
  )
}
