import { expect, test } from 'vitest'
import { makeTestAccount, makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { fromAccountRaw, toAccountRaw } from '#core/accounts/account-raw.ts'
import { withRecentOperations } from '#core/accounts/recent-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { type CountervaluesState, countervaluePairId } from '#core/countervalues/rates.ts'
import type { Currency } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import type { Account } from '#core/model/account.ts'
import { computeBalanceChange } from './portfolio.ts'
import {
  aggregateAssetPnL,
  aggregatePortfolioPnL,
  computeAccountPnL,
  type PnLResult,
  pnlDirection,
} from './profit-and-loss.ts'

const dollar = findFiatCurrency('USD') as Currency
const ether = makeTestAccount('').currency

/** Dollars for one ether. No price is known before May. */
const daily = { '2024-05-01': 1000, '2024-05-02': 3000, '2024-05-03': 4000 }
const prices: CountervaluesState = {
  [countervaluePairId({ from: ether, to: dollar })]: {
    latest: { price: 5000, time: Date.parse('2024-05-04') },
    history: { daily, hourly: {}, askedFrom: '', askedTo: '' },
  },
}

/** Ether that came in, or with a minus went out, by day; then the balance. */
function accountOf(moves: [day: string, amount: number][], balance: number): Account {
  const operations = moves.toReversed().map(([day, amount]) =>
    makeTestOperation('id', {
      type: amount < 0 ? 'OUT' : 'IN',
      value: wei(Math.abs(amount)),
      date: new Date(`${day}T12:00:00Z`),
    }),
  )
  return makeTestAccount('0xab', { operations, balance: wei(balance) })
}

const wei = (amount: number) => new BigNumber(amount).shiftedBy(18)

function inDollars(result: PnLResult | undefined) {
  if (!result) return undefined
  const { costBasis, unrealisedPnL, realisedPnL, totalPnL, lifetimeCost } = result
  const fields = { costBasis, unrealisedPnL, realisedPnL, totalPnL, lifetimeCost }
  return Object.values(fields).map(value => value.div(100).toNumber())
}

const bought: [string, number][] = [
  ['2024-05-01', 1],
  ['2024-05-02', 1],
]

test.each<[string, Account, number[] | undefined]>([
  // Cost, unrealised, realised, total, lifetime cost
  ['held', accountOf(bought, 2), [4000, 6000, 0, 6000, 4000]],
  [
    'half sold at the average cost of 2000',
    accountOf([...bought, ['2024-05-03', -1]], 1),
    [2000, 3000, 2000, 5000, 4000],
  ],
  [
    'all sold and bought anew',
    accountOf(
      [
        ['2024-05-01', 2],
        ['2024-05-02', -2],
        ['2024-05-03', 1],
      ],
      1,
    ),
    [4000, 1000, 4000, 5000, 6000],
  ],
  [
    'what older, forgotten operations left',
    accountOf([['2024-05-03', -1]], 3),
    [12_000, 3000, 0, 3000, 16_000],
  ],
  [
    'coins from before the first price take on the cost of the others',
    accountOf(
      [
        ['2024-01-01', 1],
        ['2024-05-01', 1],
      ],
      2,
    ),
    [2000, 8000, 0, 8000, 2000],
  ],
  ['a balance of unknown origin', accountOf([], 1), [5000, 0, 0, 0, 5000]],
  ['an account that was never used', accountOf([], 0), undefined],
])('%s', (_title, account, expected) => {
  expect(inDollars(computeAccountPnL(account, prices, dollar))).toEqual(expected)
})

test('a restart changes nothing, though old operations are not stored', async () => {
  const traded = accountOf(
    [
      ...bought,
      ['2024-05-03', -1],
      ...Array.from({ length: 500 }, (): [string, number] => ['2024-05-03', 0]),
    ],
    1,
  )
  const stored = await toAccountRaw(withRecentOperations(traded), {})
  const restarted = await fromAccountRaw(JSON.parse(JSON.stringify(stored)), {})
  expect(restarted.operations).toHaveLength(500)
  const describe = (account: Account) => [
    inDollars(computeAccountPnL(account, prices, dollar)),
    computeBalanceChange({
      selectedTimeRange: 'all',
      accounts: [account],
      currentBalance: 500_000,
      portfolio: { countervalueChange: { value: 0, percentage: 0 } },
      cvState: prices,
      counterValue: dollar,
    }),
  ]
  const expected = [[2000, 3000, 2000, 5000, 4000], { value: 400_000, percentage: 4 }]
  expect(describe(traded)).toEqual(expected)
  expect(describe(restarted)).toEqual(expected)
  // A sync from the first block has read all of them again.
  const { olderMovements } = restarted
  expect(describe({ ...traded, olderMovements })).toEqual(expected)
})

test('without any price there is no result', () => {
  expect(computeAccountPnL(accountOf(bought, 2), {}, dollar)).toBeUndefined()
})

test('without reconciling, only known operations count', () => {
  const options = { reconcileWithBalance: false }
  const result = computeAccountPnL(accountOf([['2024-05-03', -1]], 3), prices, dollar, options)
  expect(inDollars(result)).toEqual([0, 15_000, 0, 15_000, 0])
})

test('assets and portfolios add up', () => {
  const accounts = [accountOf(bought, 2), accountOf([['2024-05-03', 2]], 2), accountOf([], 0)]
  const asset = aggregateAssetPnL(accounts, prices, dollar)
  expect(inDollars(asset)).toEqual([12_000, 8000, 0, 8000, 12_000])
  expect(asset?.totalAmount).toEqual(wei(4))
  expect(asset?.averageEntryPrice.toNumber()).toBe(3000 * 100)
  expect(inDollars(aggregatePortfolioPnL(accounts, prices, dollar))).toEqual(inDollars(asset))
  expect(aggregateAssetPnL([], prices, dollar)).toBeUndefined()
  expect(inDollars(aggregatePortfolioPnL([], prices, dollar))).toEqual([0, 0, 0, 0, 0])
})

test.each([
  [1, 'up'],
  [-1, 'down'],
  [0, 'neutral'],
  [-0, 'neutral'],
])('%d is %s', (value, direction) => {
  expect(pnlDirection(new BigNumber(value))).toBe(direction)
})
