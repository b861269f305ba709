import { expect, it } from 'vitest'
import { testToken } from '#core/accounts/account-fixtures.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { KovaConfig } from '#core/config/kova-config.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import type { AssetsData } from '#core/market/assets-data.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { listOfferedAssets, type Offer } from './offered-assets.ts'

registerCoinModules([
  { family: 'evm', currencyIds: ['ethereum', 'polygon', 'bsc'] },
  { family: 'bitcoin', currencyIds: ['bitcoin'] },
] as CoinModuleDescriptor[])

const dollar = (parentCurrencyId: string, magnitude: number): CryptoOrTokenCurrency => ({
  ...testToken,
  id: `${parentCurrencyId}/dollar`,
  parentCurrencyId,
  units: [{ name: 'Dollar', code: 'USDX', magnitude }],
})
const currencies = [
  ...['bitcoin', 'ethereum', 'solana'].map(getCryptoCurrencyById),
  dollar('ethereum', 6),
  dollar('bsc', 18),
  dollar('polygon', 6),
  dollar('solana', 6),
]
const asset = (id: string, ...currencyIds: string[]) => [
  id,
  { id, name: id, ticker: id, assetsIds: Object.fromEntries(currencyIds.map(id => [id, id])) },
]
const data = {
  cryptoAssets: Object.fromEntries([
    asset('bitcoin', 'bitcoin'),
    asset('ethereum', 'ethereum'),
    asset('dollar', 'solana/dollar', 'ethereum/dollar', 'bsc/dollar', 'polygon/dollar'),
    asset('solana', 'solana'),
  ]),
  cryptoOrTokenCurrencies: Object.fromEntries(currencies.map(one => [one.id, one])),
  // A page may begin with what the one before it ended with.
  currenciesOrder: { metaCurrencyIds: ['bitcoin', 'ethereum', 'ethereum', 'solana', 'dollar'] },
} as unknown as AssetsData
const holdings = new Map([
  ['ethereum/dollar', { amount: 2_500_000, countervalue: 250 }],
  ['bsc/dollar', { amount: 1e18, countervalue: 100 }],
])

const list = (offer: Offer) => listOfferedAssets(data, offer, holdings)

it('offers a network that has moved only to those who still hold something there', () => {
  const status = { type: 'migration', from: 'a', to: 'b' }
  const names = ['bitcoin', 'ethereum', 'bsc', 'polygon'].map(id => `config_currency_${id}`)
  KovaConfig.setAllOverrides(Object.fromEntries(names.map(name => [name, { status }])))
  const offered = list({}).flatMap(({ currencies }) => currencies.map(({ id }) => id))
  KovaConfig.setAllOverrides({})
  expect(offered).toEqual(['ethereum/dollar', 'bsc/dollar'])
})

it('begins with what the user holds, on all networks that the wallet knows', () => {
  const [first, ...others] = list({})
  expect(others.map(({ id }) => id)).toEqual(['bitcoin', 'ethereum'])
  expect(first).toMatchObject({ id: 'dollar', fiatValue: 350 })
  expect(first?.currencies.map(({ id }) => id)).toEqual([
    'ethereum/dollar',
    'bsc/dollar',
    'polygon/dollar',
  ])
  expect(first?.balance.toFixed()).toBe('3500000')
})

it.each<[Offer, string[]]>([
  [{ currencyIds: ['bsc/dollar', 'bitcoin'] }, ['bsc/dollar', 'bitcoin']],
  [{ currencyIds: ['ethereum/**', 'bitcoin'] }, ['ethereum/dollar', 'bitcoin', 'ethereum']],
  [{ networkIds: ['ethereum'] }, ['ethereum/dollar', 'ethereum']],
  [{ currencyIds: ['bsc/dollar'], networkIds: ['ethereum'] }, []],
  [{ networkIds: ['bsc', 'polygon'], isToSend: true }, ['bsc/dollar']],
])('offers no more than the caller wants: %o', (offer, ids) => {
  expect(list(offer).flatMap(({ currencies }) => currencies.map(({ id }) => id))).toEqual(ids)
})
