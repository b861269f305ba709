import type { AccountLike } from '#core/model/account.ts'
import type { BalanceHistoryCache, BalanceHistoryRangeCache } from '#core/model/balance-history.ts'
import { getSignedAmount } from '#core/operations/operation-parts.ts'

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
  const { operations } = account
  const latestDate = Math.floor(now / increment) * increment

  const newestFirst: number[] = []
  let balance = account.balance
  let next = 0
  let date = latestDate
  do {
    for (; isAtOrAfter(operations[next]?.date, date); next++) {
      balance = balance.minus(getSignedAmount(operations[next] as (typeof operations)[0]))
    }
    newestFirst.push(Math.max(0, balance.toNumber()))
    date -= increment
  } while (next < operations.length && newestFirst.length < maxPoints)

  const older =
    operations.length < account.operationsCount
      ? pointsUntil(account.balanceHistoryCache[range], date, increment)
      : []
  return { latestDate, balances: [...older, ...newestFirst.reverse()].slice(-maxPoints) }
}

function isAtOrAfter(date: Date | undefined, time: number): boolean {
  return date !== undefined && date.getTime() >= time
}

/** Old operations are not stored, so what the cache knew of their time is kept. */
function pointsUntil(
  { latestDate, balances }: BalanceHistoryRangeCache,
  date: number,
  increment: number,
): number[] {
  if (latestDate === null) return []
  const newerPoints = Math.ceil((latestDate - date) / increment)
  return newerPoints < 0 ? [] : balances.slice(0, balances.length - newerPoints)
}
