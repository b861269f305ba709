import { expect, it } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { listAccountShares, toSharePercent } from './account-shares.ts'

const holding = (address: string, balance: number) =>
  makeTestAccount(address, { balance: new BigNumber(balance) })

it('shares out what all accounts hold, the largest part first', () => {
  const accounts = [holding('0x1', 1), holding('0x2', 3)]
  const shares = listAccountShares(accounts, []).map(({ distribution }) => distribution)
  expect(shares).toEqual([0.75, 0.25])
  expect(listAccountShares(accounts, [accounts[0]?.currency.id ?? ''])).toEqual([])
  expect(listAccountShares([holding('0x1', 0)], [])[0]?.distribution).toBe(0)
})

it.each([
  [0.33333, 33.33],
  [0.999999, 99.99],
  [0.123456, 12.34],
  [1, 100],
])('a share of %d shows as %d %%', (share, percent) => {
  expect(toSharePercent(share)).toBe(percent)
})
