/** Balances in the smallest unit, oldest first; the last one belongs to `latestDate` (ms). */
export type BalanceHistoryRangeCache = { latestDate: number | null; balances: number[] }

export type BalanceHistoryCache = {
  HOUR: BalanceHistoryRangeCache
  DAY: BalanceHistoryRangeCache
  WEEK: BalanceHistoryRangeCache
}

/** In milliseconds, and what came or went then, in the smallest unit. */
export type BalanceMovement = [time: number, amount: number]
