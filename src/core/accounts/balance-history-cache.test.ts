import fc from 'fast-check'
import { expect, it } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getBalanceChange } from '#core/operations/operation-parts.ts'
import { makeTestAccount, makeTestOperation } from './account-fixtures.ts'
import { recomputeBalanceHistoryCaches } from './balance-history-cache.ts'

const HOUR = 3_600_000
const DAY = 24 * HOUR
const NOW = 1000 * DAY + 5 * HOUR + 1

const histories = fc
  .array(fc.record({ hoursAgo: fc.integer({ min: 0, max: 2000 }), value: fc.integer({ min: 1 }) }))
  .map(list => list.sort((a, b) => a.hoursAgo - b.hoursAgo))

function accountWith(history: { hoursAgo: number; value: number }[]) {
  const operations = history.map(({ hoursAgo, value: amount }) => {
    const [date, value] = [new Date(NOW - hoursAgo * HOUR), new BigNumber(amount)]
    const received = makeTestOperation('id', { type: 'IN', date, value })
    // A contract may have paid it, beneath an operation of somebody else's.
    return amount % 2 === 0
      ? received
      : makeTestOperation('id', { type: 'NONE', date, value, internalOperations: [received] })
  })
  const balance = operations.reduce((sum, one) => sum.plus(getBalanceChange(one)), new BigNumber(0))
  return makeTestAccount('0xab', { operations, balance })
}

it('gives the balance that a replay from the first operation gives', () => {
  fc.assert(
    fc.property(histories, history => {
      const account = accountWith(history)
      const { DAY: days } = recomputeBalanceHistoryCaches(account, NOW)
      expect(days.latestDate).toBe(1000 * DAY)
      days.balances.toReversed().forEach((balance, daysBack) => {
        const date = 1000 * DAY - daysBack * DAY
        const before = account.operations.filter(one => one.date.getTime() < date)
        expect(balance).toBe(before.reduce((sum, one) => sum + one.value.toNumber(), 0))
      })
      if (history.length > 0) expect(days.balances[0]).toBe(0)
    }),
  )
})

it('keeps what it knew of the time of operations that are no longer stored', () => {
  fc.assert(
    fc.property(histories, fc.nat(20), (history, kept) => {
      const complete = accountWith(history)
      const balanceHistoryCache = recomputeBalanceHistoryCaches(complete, NOW)
      const pruned = {
        ...complete,
        balanceHistoryCache,
        operations: complete.operations.slice(0, kept),
      }
      expect(recomputeBalanceHistoryCaches(pruned, NOW)).toEqual(balanceHistoryCache)
    }),
  )
})
