import { expect, it } from 'vitest'
import { makeTestAccount, testToken } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { countervaluePairId } from '#core/countervalues/rates.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { CryptoOrTokenCurrency, Currency } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import type { AssetEntry } from './asset-entry.ts'
import { getAssetsPath, parseAssetsCategory } from './assets-path.ts'
import { fillWithPlaceholderAssets } from './placeholder-assets.ts'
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

it('fills a list without listing an asset twice', () => {
  const list = [makeEntry(bitcoin)]
  const filled = fillWithPlaceholderAssets(list, [bitcoin, ether, doge].map(makeEntryOf), 2)
  expect(filled.map(({ currency }) => currency)).toEqual([bitcoin, ether])
})
const makeEntryOf = (currency: CryptoOrTokenCurrency) => makeEntry(currency)

it('sorts what the user holds into categories', () => {
  const stablecoin = { ...testToken, id: 'stable', ticker: 'usdx' }
  const items = [bitcoin, ether, testToken, stablecoin].map(currency => ({
    currency,
    amount: 1,
    distribution: 0.2,
    accounts: [],
  }))
  const sort = (stockIds: string[]) =>
    Object.fromEntries(
      Object.entries(
        categorizeAssets(items, {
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
