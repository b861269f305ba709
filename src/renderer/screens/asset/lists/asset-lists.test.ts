import { expect, it } from 'vitest'
import { makeTestAccount, testToken } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { countervaluePairId } from '#core/countervalues/rates.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { CryptoOrTokenCurrency, Currency } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import { leaveOut } from '#renderer/screens/balance/use-asset-distribution.ts'
import type { AssetEntry } from './asset-entry.ts'
import { getAssetsPath, parseAssetsCategory } from './assets-path.ts'
import { getAssetTrend } from './use-asset-trends.ts'
import { categorizeAssets } from './use-categorized-assets.ts'

const [bitcoin, ether, doge] = ['bitcoin', 'ethereum', 'dogecoin'].map(getCryptoCurrencyById) as [
  CryptoOrTokenCurrency,
  CryptoOrTokenCurrency,
  CryptoOrTokenCurrency,
]

const makeEntry = (currency: CryptoOrTokenCurrency, fields: Partial<AssetEntry> = {}) => ({
  currency,
  balance: 0,
  value: 0,
  distribution: 0,
  accounts: [],
  isPlaceholder: true,
  ...fields,
})

it('names a category in the address and reads it from there', () => {
  const [, query] = getAssetsPath('stocks').split('?')
  expect(parseAssetsCategory(new URLSearchParams(query))).toBe('stocks')
  expect(parseAssetsCategory(new URLSearchParams('category=STOCKS'))).toBe('stablecoins')
})

it('sorts what the user holds into categories, without what is hidden', () => {
  const stablecoin = { ...testToken, id: 'stable', ticker: 'usdx' }
  const items = [bitcoin, ether, doge, testToken, stablecoin].map(currency => ({
    currency,
    amount: 1,
    distribution: 0.2,
    accounts: [],
  }))
  const sort = (stockIds: string[]) =>
    Object.fromEntries(
      Object.entries(
        categorizeAssets(items, {
          hiddenIds: [doge.id],
          stablecoinTickers: new Set(['USDX']),
          stockIds,
        }),
      ).map(([category, entries]) => [category, entries.map(entry => entry.currency)]),
    )
  expect(sort([testToken.id, stablecoin.id])).toEqual({
    cryptos: [bitcoin, ether],
    stablecoins: [stablecoin],
    stocks: [testToken],
  })
  expect(sort([]).cryptos).toEqual([bitcoin, ether, testToken])
})

it('counts what is hidden for nothing in the shares of the others', () => {
  const items = [0.5, 0.3, 0.2].map((distribution, index) => ({
    currency: [bitcoin, ether, doge][index] ?? bitcoin,
    amount: 1,
    accounts: [],
    distribution,
  }))
  const shares = leaveOut(items, [bitcoin.id]).map(({ distribution }) => distribution)
  expect(shares).toEqual([0.6, 0.4])
})

it('follows the market, and knows no trend of what is not held', () => {
  const to = findFiatCurrency('USD') as Currency
  const now = Date.now()
  const day = (daysAgo: number) => new Date(now - daysAgo * 86_400_000).toISOString().slice(0, 10)
  const history = {
    daily: { [day(2)]: 2000, [day(1)]: 2000 },
    hourly: {},
    askedFrom: '',
    askedTo: '',
  }
  const rates = {
    [countervaluePairId({ from: ether, to })]: { latest: { price: 2500, time: now }, history },
  }
  const accounts = [makeTestAccount('0x1', { balance: new BigNumber(1e18) })]
  const held = makeEntry(ether, { value: 250_000, accounts, isPlaceholder: false })
  const basis = { range: 'day', to, state: rates } as const
  expect(getAssetTrend(held, basis)).toBe(0.25)
  expect(getAssetTrend(held, { ...basis, marketDayChanges: { [ether.id]: 10 } })).toBeCloseTo(0.1)
  expect(getAssetTrend({ ...held, value: 0 }, basis)).toBe(0)
  expect(getAssetTrend(makeEntry(ether), basis)).toBeNull()
})
