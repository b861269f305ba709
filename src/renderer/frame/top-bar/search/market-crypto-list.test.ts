import { expect, it } from 'vitest'
import type { AssetsData } from '#core/market/assets-data.ts'
import { buildMarketCryptoList } from './market-crypto-list.ts'

const asset = (id: string, assetsIds: Record<string, string>) => ({
  id,
  name: id.slice(id.lastIndexOf(':') + 1),
  ticker: 'X',
  assetsIds,
})
const urn = (slug: string) => `urn:crypto:meta-currency:${slug}`
const coin = { type: 'CryptoCurrency', id: 'bitcoin', ticker: 'X' }

const data = {
  cryptoAssets: {
    [urn('bit_coin')]: asset(urn('bit_coin'), { bitcoin: 'bitcoin' }),
    [urn('unpriced')]: asset(urn('unpriced'), { far: 'far/token' }),
    [urn('excluded')]: asset(urn('excluded'), { testnet: 'testnet' }),
    [urn('nowhere')]: asset(urn('nowhere'), {}),
  },
  cryptoOrTokenCurrencies: { bitcoin: coin },
  markets: { bitcoin: { id: urn('bit_coin'), price: 100, priceChangePercentage24h: -2 } },
  currenciesOrder: {
    metaCurrencyIds: ['unknown', 'excluded', 'nowhere', 'unpriced', 'bit_coin'].map(urn),
  },
} as unknown as AssetsData

it('lists what has a network in the order of the service, with prices in the user’s money', () => {
  expect(buildMarketCryptoList(data, 0.9, ['testnet'])).toMatchObject([
    { id: 'unpriced', talisoIds: ['far/token'], price: 0 },
    { id: 'bit-coin', talisoIds: ['bitcoin'], price: 90, priceChangePercentage: { '24h': -2 } },
  ])
  expect(buildMarketCryptoList(undefined)).toEqual([])
})
