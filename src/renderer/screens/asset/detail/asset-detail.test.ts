import { expect, it, vi } from 'vitest'
import {
  makeTestAccount,
  makeTestOperation,
  makeTestTokenAccount,
} from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import type { DistributionItem } from '#core/portfolio/distribution.ts'
import { listMarketStats } from '#renderer/screens/market/market-data/market-stats.ts'
import {
  describeDistance,
  describeRecordDate,
} from '#renderer/screens/market/market-data/price-record.ts'
import { formatFiatFullPrecision } from './holdings/fiat-text.ts'
import { markOperations } from './price/operation-marks.ts'
import { findDistributionItem, readMarketHint, toMarketRequest } from './resolve-asset.ts'

const DAY = 24 * 3_600_000
const account = makeTestAccount('0x1')
const token = makeTestTokenAccount(account)
const item = (fields: Partial<DistributionItem>): DistributionItem => ({
  currency: account.currency,
  amount: 1,
  distribution: 1,
  accounts: [],
  ...fields,
})
const dollar = item({ currency: token.token, marketId: 'usd-coin', slug: 'usd_coin' })
const ether = item({ accounts: [{ ...account, currency: { ...account.currency, id: 'base' } }] })

it.each([
  ['its currency', token.token.id, dollar],
  ['its market', 'usd-coin', dollar],
  ['the same coin on another network', 'base', ether],
  ['a name with other capitals', 'USD-Coin', dollar],
  ['another name', 'solana', undefined],
])('finds what the user holds by %s', (_, id, expected) => {
  expect(findDistributionItem([ether, dollar], id, undefined)).toBe(expected)
})

it('trusts the page that the user came from about the market', () => {
  const market = { id: 'usd-coin', talisoIds: [token.token.id], name: 'USD Coin', ticker: 'usdc' }
  expect(readMarketHint(market)).toBe(market)
  expect(readMarketHint({ historyBackPath: '/' })).toBeUndefined()
  expect(findDistributionItem([ether, dollar], 'other', readMarketHint(market))).toBe(dollar)
  expect(toMarketRequest('other', market)).toEqual({ id: 'usd-coin' })
  expect(toMarketRequest('ethereum', undefined)).toEqual({ talisoIds: ['ethereum'] })
  expect(toMarketRequest(token.token.id, undefined)).toEqual({ talisoIds: [token.token.id] })
  expect(toMarketRequest('USD-coin', undefined)).toEqual({ id: 'usd-coin' })
  // Some chains tell capital letters from small ones.
  expect(toMarketRequest('solana/spl/EPj', undefined)).toEqual({ talisoIds: ['solana/spl/EPj'] })
})

it('marks received and sent coins on the chart, and nothing from before it', () => {
  const start = Date.parse('2024-05-01')
  const timestamps = Array.from({ length: 11 }, (_, day) => start + day * DAY)
  const move = (day: number, type: 'IN' | 'OUT' | 'FEES') =>
    makeTestOperation(account.id, {
      type,
      value: new BigNumber(5),
      date: new Date(start + day * DAY),
    })
  const operations = [move(9, 'FEES'), move(7, 'OUT'), move(2, 'IN'), move(-1, 'IN')]
  expect(markOperations([{ ...account, operations }], timestamps)).toEqual([
    { index: 7, tone: 'muted' },
    { index: 2, tone: 'success' },
  ])
})

it('a market without figures has dashes, and a coin without a limit says so', () => {
  const options = { unit: findFiatCurrency('USD')?.units[0] as Unit, locale: 'en', t: String }
  const valuesOf = (market: object) => listMarketStats(market, options).map(({ value }) => value)
  expect(valuesOf({})).toEqual(['-', '-', '-', '-', '-'])
  expect(
    valuesOf({ marketcap: 1.5e9, marketcapRank: 12, circulatingSupply: 2e6, ticker: 'doge' }),
  ).toEqual(['$1.5B', '#12', '2M DOGE', 'assetDetails.noMaxSupply', '-'])
})

it('says how long ago a record was, and how far the price is from it', () => {
  const date = new Date(Date.now() - 65 * DAY).toISOString()
  expect(describeRecordDate(date, 'en')).toMatch(/^\w+ \d+, \d{4} \(2 months ago\)$/)
  expect(describeRecordDate('soon', 'en')).toBe('-')
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2027, 2, 1, 1) })
  const lastNight = new Date(2027, 1, 28, 23).toISOString()
  expect(describeRecordDate(lastNight, 'en')).toBe('February 28, 2027 (yesterday)')
  vi.useRealTimers()
  expect(describeDistance(75, 100, 'en')).toBe('-25.00%')
  expect(describeDistance(undefined, 100, 'en')).toBe('-')
})

it('reads out money with all its digits', () => {
  const value = new BigNumber(123450)
  const write = (ticker: string) =>
    formatFiatFullPrecision(findFiatCurrency(ticker)?.units[0] as Unit, value, 'en')
  expect(write('USD')).toBe('$ 1,234.50')
  expect(write('EUR')).toBe('1,234.50 €')
  expect(write('JPY')).toBe('¥ 123,450')
})
