import { BigNumber } from '#core/amounts/big-number.ts'
import { appLogger } from '#core/log/app-logger.ts'
import type { AccountLike, TokenAccount } from '#core/model/account.ts'
import type { AccountRawHooks } from '#core/model/account-bridge.ts'
import type { AccountRaw, TokenAccountRaw } from '#core/model/account-raw.ts'
import type { Operation } from '#core/model/operation.ts'
import type { SwapHistoryEntry, SwapHistoryEntryRaw } from '#core/model/swap-history.ts'
import { EMPTY_BALANCE_HISTORY_CACHE } from '../balance-history-cache.ts'
import { readWhenAsked } from '../read-when-asked.ts'
import { fromOperationRaw, toOperationRaw } from './operation-raw.ts'

/** What accounts and token accounts have in common. */
type Holding = Omit<TokenAccount, 'type' | 'parentId' | 'token'>

/** All but the settled operations, which are read when somebody asks for them. */
export function fromHoldingRaw(raw: AccountRaw | TokenAccountRaw, hooks: AccountRawHooks): Holding {
  return {
    id: raw.id,
    balance: new BigNumber(raw.balance),
    spendableBalance: new BigNumber(raw.spendableBalance ?? raw.balance),
    creationDate: new Date(raw.creationDate || raw.operations.at(-1)?.date || Date.now()),
    operationsCount: raw.operationsCount ?? raw.operations.length,
    operations: [],
    pendingOperations: (raw.pendingOperations ?? []).map(one => fromOperationRaw(one, hooks)),
    balanceHistoryCache: raw.balanceHistoryCache ?? EMPTY_BALANCE_HISTORY_CACHE,
    swapHistory: (raw.swapHistory ?? []).map(fromSwapHistoryRaw),
  }
}

/** None when they are damaged: the next sync then reads the whole history from the chain. */
export function readOperations(
  raw: AccountRaw | TokenAccountRaw,
  hooks: AccountRawHooks,
): Operation[] {
  const { operations } = raw // a list that cannot be fetched is not a damaged one
  try {
    return operations.map(operation => fromOperationRaw(operation, hooks))
  } catch (error) {
    appLogger.critical(error, 'stored operations cannot be read')
    return []
  }
}

/** Those whose operations are no longer stored. */
export function readOlderMovements(account: AccountLike, raw: AccountRaw | TokenAccountRaw): void {
  if (!('olderMovements' in raw)) return
  readWhenAsked(account, 'olderMovements', () => raw.olderMovements)
}

export function toHoldingRaw(account: AccountLike, hooks: AccountRawHooks) {
  const { olderMovements = [] } = account
  return {
    id: account.id,
    balance: account.balance.toFixed(),
    spendableBalance: account.spendableBalance.toFixed(),
    creationDate: account.creationDate.toISOString(),
    operationsCount: account.operationsCount,
    operations: account.operations.map(operation => toOperationRaw(operation, hooks)),
    pendingOperations: account.pendingOperations.map(one => toOperationRaw(one, hooks)),
    balanceHistoryCache: account.balanceHistoryCache,
    ...(olderMovements.length > 0 && { olderMovements }),
    swapHistory: account.swapHistory.map(toSwapHistoryRaw),
  }
}

function fromSwapHistoryRaw(entry: SwapHistoryEntryRaw): SwapHistoryEntry {
  const { finalAmount, paidAt, ...raw } = entry
  return {
    ...raw,
    fromAmount: new BigNumber(raw.fromAmount),
    toAmount: new BigNumber(raw.toAmount),
    ...(finalAmount && { finalAmount: new BigNumber(finalAmount) }),
    ...(paidAt && { paidAt: new Date(paidAt) }),
  }
}

function toSwapHistoryRaw(swap: SwapHistoryEntry): SwapHistoryEntryRaw {
  const { finalAmount, paidAt, ...entry } = swap
  return {
    ...entry,
    fromAmount: entry.fromAmount.toFixed(),
    toAmount: entry.toAmount.toFixed(),
    ...(finalAmount && { finalAmount: finalAmount.toFixed() }),
    ...(paidAt && { paidAt: paidAt.toISOString() }),
  }
}
