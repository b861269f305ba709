import {
  balanceHistoryRanges,
  recomputeBalanceHistoryCaches,
} from '#core/accounts/balance-history-cache.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { BalanceHistoryCache } from '#core/model/balance-history.ts'
import type { RangeDates } from './portfolio-ranges.ts'

/**
 * The account's balance at each date. It reads the history that the account carries, so it costs
 * the same however many operations there are.
 */
export function balancesAt(account: AccountLike, { step, dates }: RangeDates): number[] {
  const { latestDate, balances } = historyOf(account)[step]
  const current = account.balance.toNumber()
  if (latestDate === null) return dates.map(() => current)
  const { increment } = balanceHistoryRanges[step]
  const last = balances.length - 1
  return dates.map((date, index) => {
    const stepsBack = (latestDate - date.getTime()) / increment
    // After its last point the history has no operation that today's balance lacks.
    if (stepsBack < 0 || index === dates.length - 1) return current
    return balances[Math.max(0, last - stepsBack)] ?? current
  })
}

const computed = new WeakMap<AccountLike, BalanceHistoryCache>()

/** Some accounts carry no history yet. It is computed once for each state of the account. */
function historyOf(account: AccountLike): BalanceHistoryCache {
  if (account.balanceHistoryCache.HOUR.latestDate !== null) return account.balanceHistoryCache
  const known = computed.get(account)
  if (known) return known
  const history = recomputeBalanceHistoryCaches(account)
  computed.set(account, history)
  return history
}
