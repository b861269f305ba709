import fc from 'fast-check'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { makeTestAccount, makeTestOperation, testToken } from '#core/accounts/account-fixtures.ts'
import { recomputeBalanceHistoryCaches } from '#core/accounts/balance-history-cache.ts'
import { makeEmptyTokenAccount } from '#core/accounts/token-accounts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { type CountervaluesState, countervaluePairId } from '#core/countervalues/rates.ts'
import type { Currency } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import type { AccountLike } from '#core/model/account.ts'
import { getSignedAmount } from '#core/operations/operation-parts.ts'
import {
  computeBalanceChange,
  getAccountsRangePortfolio,
  getHeldChange,
  getPortfolio,
  type PortfolioRange,
} from './portfolio.ts'

const HOUR = 3_600_000
const DAY = 24 * HOUR
const NOW = 20_000 * DAY + 5 * HOUR + 12_345
const dollar = findFiatCurrency('USD') as Currency

beforeEach(() => void vi.useFakeTimers({ now: NOW, toFake: ['Date'] }))
afterEach(() => void vi.useRealTimers())

const dayOf = (time: number) => new Date(time).toISOString().slice(0, 10)

/** Prices in dollars by how many days ago they were; 0 is the present price. */
function ratesOf(currency: Currency, prices: Map<number, number>): CountervaluesState {
  const daily = [...prices].map(([daysAgo, price]) => [dayOf(NOW - daysAgo * DAY), price])
  return {
    [countervaluePairId({ from: currency, to: dollar })]: {
      latest: { price: prices.get(0) ?? 0, time: NOW },
      history: { daily: Object.fromEntries(daily), hourly: {}, askedFrom: '', askedTo: '' },
    },
  }
}

type Move = { hoursAgo: number; units: number }

function accountOf(moves: Move[], isToken: boolean): AccountLike {
  const magnitude = isToken ? 6 : 18
  const operations = moves
    .toSorted((a, b) => a.hoursAgo - b.hoursAgo)
    .map(({ hoursAgo, units }) =>
      makeTestOperation('id', {
        type: units < 0 ? 'OUT' : 'IN',
        value: new BigNumber(Math.abs(units)).shiftedBy(magnitude),
        date: new Date(NOW - hoursAgo * HOUR),
      }),
    )
  const fields = { operations, operationsCount: operations.length }
  const balance = BigNumber.sum(0, ...operations.map(getSignedAmount))
  const parent = makeTestAccount('0xab', fields)
  const account = isToken ? { ...makeEmptyTokenAccount(parent, testToken), ...fields } : parent
  return { ...account, balance, creationDate: operations.at(-1)?.date ?? new Date(NOW) }
}

/** As a sync right after the last operation left it: the wallet may have been closed since. */
function withHistory(account: AccountLike): AccountLike {
  const lastSync = account.operations[0]?.date.getTime()
  return { ...account, balanceHistoryCache: recomputeBalanceHistoryCaches(account, lastSync) }
}

const moves = fc
  .array(fc.record({ hoursAgo: fc.integer({ min: 0, max: 12_000 }), units: fc.nat(500) }))
  .map(list =>
    list.flatMap(move => [move, { hoursAgo: move.hoursAgo / 2, units: -move.units / 4 }]),
  )

/** A listing some time ago, then a price on most days. */
const prices = fc
  .record({
    listed: fc.integer({ min: 7, max: 600 }),
    values: fc.array(fc.integer({ min: 1, max: 9000 }), { minLength: 601, maxLength: 601 }),
    missing: fc.integer({ min: 2, max: 6 }),
  })
  .map(({ listed, values, missing }) => {
    const days = Array.from({ length: listed + 1 }, (_, day) => day)
    const known = days.filter(day => day === 0 || day === listed || day % missing === 0)
    return new Map(known.map(day => [day, values[day] as number]))
  })

/** In cents, from every operation before the date and the last price until then, or the first. */
function slowValue(account: AccountLike, prices: Map<number, number>, date: Date): number {
  const isNow = date.getTime() === NOW
  const units = account.operations
    .filter(operation => isNow || operation.date < date)
    .reduce((sum, operation) => sum + getSignedAmount(operation).toNumber(), 0)
  const daysAgo = Math.floor(NOW / DAY) - Math.floor(date.getTime() / DAY)
  const days = [...prices.keys()].filter(day => isNow || day >= daysAgo)
  const day = days.length ? Math.min(...days) : Math.max(...prices.keys())
  const magnitude = account.type === 'TokenAccount' ? 6 : 18
  return (units / 10 ** magnitude) * (prices.get(day) ?? 0) * 100
}

test('a portfolio is worth what a replay of every operation gives', () => {
  const ranges = fc.constantFrom<PortfolioRange>('day', 'week', 'month', 'year', 'all')
  fc.assert(
    fc.property(fc.array(moves, { maxLength: 4 }), prices, prices, ranges, (lists, a, b, range) => {
      const accounts = lists.map((list, index) => accountOf(list, index % 2 === 1))
      const listed = accounts.map((account, index) => (index < 2 ? withHistory(account) : account))
      const ether = makeTestAccount('').currency
      const state = { ...ratesOf(ether, a), ...ratesOf(testToken, b) }
      const { balanceHistory } = getPortfolio(listed, range, state, dollar)
      for (const { date, value } of balanceHistory) {
        const expected = accounts.reduce(
          (sum, one) => sum + slowValue(one, one.type === 'Account' ? a : b, date),
          0,
        )
        expect(Math.abs(value - expected)).toBeLessThanOrEqual(1 + expected * 1e-9)
      }
      expect(balanceHistory.at(-1)?.date).toEqual(new Date(NOW))
    }),
    { numRuns: 100 },
  )
})

test('after one account changed, only its operations are read again', () => {
  let isForbidden = false
  const guarded = (account: AccountLike): AccountLike =>
    Object.defineProperty({ ...account }, 'operations', {
      get: () => {
        if (isForbidden) throw new Error('read again')
        return account.operations
      },
    })
  const list = [{ hoursAgo: 100, units: 2 }]
  const others = [accountOf(list, false), accountOf(list, true)].map(guarded)
  const state = ratesOf(makeTestAccount('').currency, new Map([[0, 10]]))
  getPortfolio([accountOf(list, false), ...others], 'year', state, dollar)
  isForbidden = true
  const changed = accountOf([...list, { hoursAgo: 1, units: 1 }], false)
  const { balanceHistory } = getPortfolio([changed, ...others], 'year', state, dollar)
  expect(balanceHistory.at(-1)?.value).toBe((3 + 2) * 10 * 100)
})

test('the balance of now follows a price that came since the last look', () => {
  const account = accountOf([{ hoursAgo: 100, units: 2 }], false)
  const { currency } = makeTestAccount('')
  const valueAt = (price: number) => {
    const state = ratesOf(currency, new Map([[1, 10]]))
    const pair = countervaluePairId({ from: currency, to: dollar })
    const rates = { ...state, [pair]: { ...state[pair], latest: { price, time: Date.now() } } }
    return getPortfolio([account], 'day', rates, dollar).balanceHistory.at(-1)?.value
  }
  expect(valueAt(20)).toBe(2 * 20 * 100)
  vi.setSystemTime(NOW + 20_000)
  expect(valueAt(30)).toBe(2 * 30 * 100)
})

test('amounts of one asset add up across networks with other units', () => {
  const accounts = [
    accountOf([{ hoursAgo: 9, units: 2 }], true),
    accountOf([{ hoursAgo: 9, units: 1 }], false),
  ]
  const { history, countervalueAvailable } = getAccountsRangePortfolio(accounts, 'day', {}, dollar)
  expect(history.at(-1)).toEqual({ date: new Date(NOW), value: 3e6, countervalue: undefined })
  expect(countervalueAvailable).toBe(false)
})

test.each([
  ['first coins in at 1000, now 2500', [{ hoursAgo: 240, units: 1 }], 250_000, 150_000, 1.5],
  [
    'a transaction that brought no coins was there before',
    [
      { hoursAgo: 241, units: 0 },
      { hoursAgo: 240, units: 1 },
    ],
    250_000,
    150_000,
    1.5,
  ],
  ['unchanged', [{ hoursAgo: 240, units: 1 }], 100_000, 0, 0],
  ['nothing ever came in', [], 0, 0, null],
  ['a share that says nothing', [{ hoursAgo: 240, units: 1e-9 }], 1e9, 1e9, null],
])('the change over the whole life: %s', (_title, list, currentBalance, value, percentage) => {
  const account = accountOf(list, false)
  const change = computeBalanceChange({
    selectedTimeRange: 'all',
    accounts: account.type === 'Account' ? [account] : [],
    currentBalance,
    portfolio: { countervalueChange: { value: 7, percentage: 7 } },
    cvState: ratesOf(
      makeTestAccount('').currency,
      new Map([
        [10, 1000],
        [0, 9],
      ]),
    ),
    counterValue: dollar,
  })
  expect(change.value).toBeCloseTo(value, 3)
  expect(change.percentage).toBe(percentage)
})

test('a payment is no loss: the change is that of what is held now', () => {
  const paid = accountOf(
    [
      { hoursAgo: 100, units: 4 },
      { hoursAgo: 1, units: -3 },
    ],
    false,
  )
  const { currency } = makeTestAccount('')
  const rates = [1, 2].map(day => [day, 100] as const)
  const basis = {
    accounts: [paid],
    range: 'day' as const,
    state: ratesOf(currency, new Map([[0, 110], ...rates])),
    to: dollar,
  }
  expect(getHeldChange(basis).percentage).toBeCloseTo(0.1)
  const asMarketSays = getHeldChange({ ...basis, marketDayChanges: { [currency.id]: -50 } })
  expect(asMarketSays.percentage).toBeCloseTo(-0.5)
  expect(asMarketSays.value).toBeCloseTo(-11_000)
  expect(getHeldChange({ ...basis, state: {} }).percentage).toBeNull()
})
