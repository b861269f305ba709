import { expect, it } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { AccountLike } from '../model/account.ts'
import { makeTestAccount, makeTestTokenAccount, testToken } from './account-fixtures.ts'
import {
  type AccountOrder,
  filterBlacklistedTokenAccounts,
  getAccountComparator,
  sortAccountsWithSubAccounts,
} from './account-order.ts'

const accounts = ['0xa', '0xb', '0xc', '0xd'].map((address, index) =>
  makeTestAccount(address, { index, balance: new BigNumber([5, 0, 9, 5][index] ?? 0) }),
)
const names = Object.fromEntries(
  accounts.map(({ id }, index) => [id, ['Savings 10', 'savings 9', 'Cold', 'Apple'][index] ?? '']),
)
// No rate is known for the account without coins.
const countervalue = ({ balance }: AccountLike) => (balance.isZero() ? undefined : balance)

it.each<[AccountOrder, string]>([
  ['name|asc', '0xd 0xc 0xb 0xa'],
  ['name|desc', '0xa 0xb 0xc 0xd'],
  ['balance|asc', '0xb 0xd 0xa 0xc'],
  ['balance|desc', '0xc 0xa 0xd 0xb'],
])('sorts by %s', (order, expected) => {
  const compare = getAccountComparator(order, names, countervalue)
  const sorted = sortAccountsWithSubAccounts(accounts, compare)
  expect(sorted.map(({ freshAddress }) => freshAddress).join(' ')).toBe(expected)
  expect(sortAccountsWithSubAccounts(sorted, compare)).toBe(sorted)
})

it('copies only the account whose tokens move', () => {
  const compare = getAccountComparator('balance|desc', {}, countervalue)
  const [first, second] = [accounts[2], accounts[0]].map(account => account ?? makeTestAccount(''))
  if (!first || !second) throw new Error('two accounts expected')
  const poor = makeTestTokenAccount(second)
  const rich = makeTestTokenAccount(second, {
    token: { ...testToken, id: 'ethereum/erc20/rich' },
    balance: new BigNumber(1),
  })
  const sorted = sortAccountsWithSubAccounts(
    [first, { ...second, subAccounts: [poor, rich] }],
    compare,
  )
  expect(sorted[0]).toBe(first)
  expect(sorted[1]?.subAccounts).toEqual([rich, poor])
  expect(filterBlacklistedTokenAccounts(sorted, [poor.token.id])).toEqual([...sorted, rich])
})
