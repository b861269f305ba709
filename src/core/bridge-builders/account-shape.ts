import type { Observable } from 'rxjs'
import { listTokenAccounts } from '#core/accounts/account-parts.ts'
import { isAccountEmpty } from '#core/accounts/account-state.ts'
import { recomputeBalanceHistoryCaches } from '#core/accounts/balance-history-cache.ts'
import { listOlderMovements } from '#core/accounts/recent-operations.ts'
import { dateSwaps } from '#core/accounts/swap-payments.ts'
import { makeEmptyTokenAccount } from '#core/accounts/token-accounts.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import type { Account, AccountLike, TokenAccount } from '#core/model/account.ts'
import type { SyncConfig } from '#core/model/account-bridge.ts'
import type { Operation } from '#core/model/operation.ts'
import { mergeOperations } from '#core/operations/merge-operations.ts'
import { dropSettledOperations, listLateTokenPayments } from './settled-operations.ts'

export type AccountShapeInfo<A extends Account = Account> = {
  currency: CryptoCurrency
  /** The number of the account below the seed. */
  index: number
  address: string
  derivationPath: string
  derivationMode: string
  /** Absent while the account is being discovered. */
  initialAccount?: A
  /** What the device told beside the address; empty in later syncs. */
  rest: { publicKey?: string; [detail: string]: unknown }
}

/** What the chain knows of an account. A stream gives shapes that are applied one after the other. */
export type GetAccountShape<A extends Account = Account> = (
  info: AccountShapeInfo<A>,
  syncConfig: SyncConfig,
) => Promise<Partial<A>> | Observable<Partial<A>>

/** Services answer with anything. An account with an operation without a date could not be stored. */
export function checkShape<A extends Account>(shape: Partial<A>): Partial<A> {
  const holders: Partial<Pick<Account, 'operations' | 'balance' | 'spendableBalance'>>[] = [
    shape,
    ...(shape.subAccounts ?? []),
  ]
  const hasNoDate = ({ date }: Operation) => Number.isNaN(date.getTime())
  if (holders.some(({ operations }) => operations?.some(hasNoDate)))
    throw new Error('The chain lists an operation without a date')
  if (holders.some(({ balance }) => balance?.lt(0)))
    throw new Error('The chain tells a balance below 0')
  const amounts = holders.flatMap(({ balance, spendableBalance }) => [balance, spendableBalance])
  // A service that leaves out a field; what the shape does not have stays as it was.
  const isNoNumber = (figure: unknown) => figure !== undefined && Number.isNaN(Number(figure))
  const hasNoHeight = 'blockHeight' in shape && !Number(shape.blockHeight)
  if (hasNoHeight || amounts.some(isNoNumber))
    throw new Error('The chain tells a balance or a height that is no number')
  return shape
}

export type ShapeOptions = {
  /** False for shapes whose operations are the whole list already. */
  shouldMergeOps?: boolean
}

/**
 * The account as the chain now knows it. `account` may have changed since the sync began: pending
 * operations and swaps that came in the meantime stay.
 */
export function applyAccountShape<A extends Account>(
  account: A,
  shape: Partial<A>,
  { shouldMergeOps = true }: ShapeOptions = {},
): A {
  const { operations: fetched = account.operations } = shape
  const operations = shouldMergeOps ? mergeOperations(account.operations, fetched) : fetched
  const synced: A = {
    ...account,
    ...shape,
    spendableBalance: shape.spendableBalance ?? shape.balance ?? account.spendableBalance,
    operations,
    operationsCount: shape.operationsCount ?? countOperations(account, operations),
    creationDate: shape.creationDate ?? findCreationDate(account, operations),
    pendingOperations: account.pendingOperations,
    swapHistory: account.swapHistory,
    lastSyncDate: shape.lastSyncDate ?? new Date(),
  }
  synced.pendingOperations = dropSettledOperations(account.pendingOperations, synced)
  if (shape.subAccounts) {
    synced.subAccounts = [
      ...shape.subAccounts.map(subAccount => keepOwnData(subAccount, account, synced)),
      ...listHiddenPayers(account, shape.subAccounts),
    ]
  }
  synced.used = shape.used ?? !isAccountEmpty(synced)
  synced.balanceHistoryCache = recomputeBalanceHistoryCaches(synced)
  return synced
}

const HOUR = 3_600_000

/**
 * Old operations may not be stored, until a sync reads the history again. Services that list only a few years
 * bring back a part of them.
 */
export function countOperations(account: AccountLike, operations: Operation[]): number {
  const oldest = findOldestTime(operations)
  if (oldest >= findOldestTime(account.operations))
    return countUnstored(account) + operations.length
  // Some date an operation anew when its block has settled.
  const stillOlder = listOlderMovements(account).filter(([time]) => time < oldest - HOUR)
  return operations.length + stillOlder.length
}

const findOldestTime = (operations: Operation[]): number =>
  operations.at(-1)?.date.getTime() ?? Number.POSITIVE_INFINITY

export function findCreationDate(account: AccountLike, operations: Operation[]): Date {
  const oldest = operations.at(-1)?.date
  if (!oldest) return account.creationDate
  return countUnstored(account) > 0 && account.creationDate < oldest ? account.creationDate : oldest
}

function countUnstored({ operationsCount, operations }: AccountLike): number {
  return Math.max(0, operationsCount - operations.length)
}

/** A sync leaves out the tokens that the user has hidden. Nobody else knows what was swapped from them. */
function listHiddenPayers(before: Account, found: TokenAccount[]): TokenAccount[] {
  const ids = new Set(found.map(({ id }) => id))
  return listTokenAccounts(before)
    .filter(({ id, swapHistory }) => swapHistory.length > 0 && !ids.has(id))
    .map(payer => ({
      ...makeEmptyTokenAccount(before, payer.token),
      swapHistory: dateSwaps(payer, before.operations),
      isGivenUp: true,
    }))
}

function keepOwnData(shape: TokenAccount, before: Account, synced: Account): TokenAccount {
  const current = before.subAccounts?.find(({ id }) => id === shape.id)
  const pending = current?.pendingOperations ?? shape.pendingOperations
  const open = dropSettledOperations(pending, synced, shape.operations)
  const late = listLateTokenPayments(pending, synced, shape.operations)
  const subAccount: TokenAccount = {
    ...shape,
    swapHistory: current?.swapHistory ?? shape.swapHistory,
    balanceHistoryCache: current?.balanceHistoryCache ?? shape.balanceHistoryCache,
    pendingOperations: late.length > 0 ? [...open, ...late] : open,
  }
  return { ...subAccount, balanceHistoryCache: recomputeBalanceHistoryCaches(subAccount) }
}
