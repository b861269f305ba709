import { changeHolders, listTokenAccounts } from '#core/accounts/account-parts.ts'
import { recomputeBalanceHistoryCaches } from '#core/accounts/balance-history-cache.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { attachSubOperations } from '#core/generic-bridge/reading/account-history.ts'
import type { AccountLike, TokenAccount } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { indexByHash, mergeOperations } from '#core/operations/merge-operations.ts'
import { encodeOperationId } from '#core/operations/operation-id.ts'
import {
  type AleoAccount,
  type AleoResources,
  getPrivateBalance,
  getUnspentRecords,
  isPrivateOperation,
  listPrivateOperations,
  listSpentRecords,
  type PrivateRecord,
} from '../account.ts'

const isPublic = (operation: Operation) => !isPrivateOperation(operation)

/**
 * What everybody can see of the account. The generic bridge knows nothing else: with the private coins, it
 * would take the chain's balance for a new one, and payments that wait for free money.
 */
export const getPublicPart = (account: AleoAccount): AleoAccount =>
  changeHolders(account, hidePrivatePart)

function hidePrivatePart<Holder extends AccountLike>(holder: Holder): Holder {
  if (holder.type === 'TokenAccount' && !getUnspentRecords(holder)) return holder
  const hidden = getPrivateBalance(holder)
  const operations = holder.operations.filter(isPublic)
  return {
    ...holder,
    balance: BigNumber.max(0, holder.balance.minus(hidden)),
    spendableBalance: BigNumber.max(0, holder.spendableBalance.minus(hidden)),
    operations,
    operationsCount: holder.operationsCount - (holder.operations.length - operations.length),
    pendingOperations: holder.pendingOperations.filter(isPublic),
    ...(holder.type === 'TokenAccount' && { details: {} }),
  }
}

export type PrivatePart = {
  resources: AleoResources | undefined
  operations: Operation[]
  pendingOperations: Operation[]
  /** With nothing but what is private. */
  tokens: TokenAccount[]
}

export const getPrivatePart = (
  account: AleoAccount,
  hiddenTokenIds: readonly string[] = [],
): PrivatePart => ({
  resources: account.aleoResources,
  operations: listPrivateOperations(account),
  pendingOperations: account.pendingOperations.filter(isPrivateOperation),
  tokens: listTokenAccounts(account)
    .filter(one => getUnspentRecords(one) && !hiddenTokenIds.includes(one.token.id))
    .map(getPrivateToken),
})

export function getPrivateToken(account: TokenAccount): TokenAccount {
  const balance = getPrivateBalance(account)
  const operations = listPrivateOperations(account)
  return {
    ...account,
    balance,
    spendableBalance: balance,
    operations,
    operationsCount: operations.length,
    pendingOperations: account.pendingOperations.filter(isPrivateOperation),
  }
}

export function joinParts(account: AleoAccount, hidden: PrivatePart): AleoAccount {
  const { resources, tokens } = hidden
  if (!resources) return account
  const { freshAddress } = account
  const subAccounts = account.subAccounts && joinTokens(freshAddress, account.subAccounts, tokens)
  const frames = frameTokenOperations(account, hidden)
  const joined: AleoAccount = {
    ...joinHolders(freshAddress, account, {
      ...hidden,
      balance: resources.privateBalance ?? new BigNumber(0),
      operations: [...hidden.operations, ...frames],
    }),
    aleoResources: resources,
    used: account.used || hidden.operations.length + frames.length > 0,
  }
  if (!subAccounts) return joined
  return { ...joined, subAccounts, operations: attachSubOperations(joined.operations, subAccounts) }
}

type Hidden = Pick<AccountLike, 'balance' | 'operations' | 'pendingOperations'>

function joinHolders<Holder extends AccountLike>(
  own: string,
  holder: Holder,
  { balance, operations, pendingOperations }: Hidden,
): Holder {
  const joined = {
    ...holder,
    balance: holder.balance.plus(balance),
    spendableBalance: holder.spendableBalance.plus(balance),
    operations: mergeOperations(nameParties(own, holder.operations, operations), operations),
    operationsCount: holder.operationsCount + operations.length,
    pendingOperations: [...pendingOperations, ...holder.pendingOperations].sort(
      (a, b) => b.date.getTime() - a.date.getTime(),
    ),
  }
  return { ...joined, balanceHistoryCache: recomputeBalanceHistoryCaches(joined) }
}

/** Some tokens the account has only ever had in private. */
function joinTokens(own: string, known: TokenAccount[], hidden: TokenAccount[]): TokenAccount[] {
  const joined = known.map(account => {
    const part = hidden.find(({ id }) => id === account.id)
    return part ? { ...joinHolders(own, account, part), details: part.details ?? {} } : account
  })
  const others = hidden.filter(({ id }) => !known.some(account => account.id === id))
  return [
    ...joined,
    ...others.filter(one => one.operationsCount + one.pendingOperations.length > 0),
  ]
}

/** What only tokens did has to stand in the account's own history, too. */
function frameTokenOperations(account: AleoAccount, { operations, tokens }: PrivatePart) {
  const known = [indexByHash(account.operations), indexByHash(operations)]
  const frames = new Map<string, Operation>()
  for (const operation of tokens.flatMap(token => token.operations)) {
    const { hash } = operation
    if (known.some(index => index.has(hash))) continue
    frames.set(hash, {
      ...operation,
      id: encodeOperationId(account.id, hash, 'NONE'),
      type: 'NONE',
      accountId: account.id,
      value: new BigNumber(0),
      fee: new BigNumber(0),
      extra: { ...operation.extra, isFrame: true },
    })
  }
  return [...frames.values()]
}

/** Only the private side tells that coins came from the account's other balance, or went there. */
function nameParties(own: string, operations: Operation[], hidden: Operation[]) {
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
  return pending.filter(one => listSpentRecords(one).some(commitment => free.has(commitment)))
}
