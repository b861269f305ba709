import type { AccountLike } from '#core/model/account.ts'
import type { BalanceHistoryCache, BalanceHistoryRangeCache } from '#core/model/balance-history.ts'
import { getBalanceChange } from '#core/operations/operation-parts.ts'

const HOUR = 60 * 60 * 1000

/** Milliseconds between two points, and how many points are kept at most. */
export const balanceHistoryRanges = {
  HOUR: { increment: HOUR, maxPoints: 192 },
  DAY: { increment: 24 * HOUR, maxPoints: 400 },
  WEEK: { increment: 7 * 24 * HOUR, maxPoints: 1000 },
} as const

type Range = keyof typeof balanceHistoryRanges

const emptyRange: BalanceHistoryRangeCache = { latestDate: null, balances: [] }

export const EMPTY_BALANCE_HISTORY_CACHE: BalanceHistoryCache = {
  HOUR: emptyRange,
  DAY: emptyRange,
  WEEK: emptyRange,
}

/** The balances at the last whole hours, days and weeks, from today's balance backwards. */
export function recomputeBalanceHistoryCaches(
  account: AccountLike,
  now = Date.now(),
): BalanceHistoryCache {
  return {
    HOUR: recompute(account, 'HOUR', now),
    DAY: recompute(account, 'DAY', now),
    WEEK: recompute(account, 'WEEK', now),
  }
}

function recompute(account: AccountLike, range: Range, now: number): BalanceHistoryRangeCache {
  const { increment, maxPoints } = balanceHistoryRanges[range]
  const { operations, operationsCount, balanceHistoryCache } = account
  const latestDate = Math.floor(now / increment) * increment
  // Old operations are not stored, so what the cache knew of their time is kept.
  const known = operations.length < operationsCount ? balanceHistoryCache[range] : emptyRange
  const oldest = operations.at(-1)?.date.getTime() ?? now

  const newestFirst: number[] = []
  let balance = account.balance
  let next = 0
  for (let date = latestDate; newestFirst.length < maxPoints; date -= increment) {
    for (let one = operations[next]; one && one.date.getTime() >= date; one = operations[next]) {
      balance = balance.minus(getBalanceChange(one))
      next++
    }
    const knownPoint = date <= oldest ? pointAt(known, date, increment) : undefined
    newestFirst.push(knownPoint ?? Math.max(0, balance.toNumber()))
    const isFirst = pointAt(known, date - increment, increment) === undefined
    if (isFirst && next === operations.length) break
  }
  return { latestDate, balances: newestFirst.reverse() }
}

function pointAt(
  { latestDate, balances }: BalanceHistoryRangeCache,
  date: number,
  increment: number,
): number | undefined {
  return latestDate === null
    ? undefined
    : balances[balances.length - 1 - (latestDate - date) / increment]
}
