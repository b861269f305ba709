import { type MarketRecord, marketPaths } from '#core/market/market-protocol.ts'
import { BITCOIN_PRICE } from './countervalue-answers.ts'
import type { Answers } from './find-answer.ts'

const SUPPLY = 19_600_000
const MOST = 21_000_000
const POINTS = 42

/** One market, for where no service tells any. */
export const marketAnswers: Answers = [[`GET ${marketPaths.markets}`, () => [describeBitcoin()]]]

const describeBitcoin = (): MarketRecord => ({
  id: 'bitcoin',
  currencyId: 'bitcoin',
  talisoIds: ['bitcoin'],
  ticker: 'btc',
  name: 'Bitcoin',
  image: null,
  price: BITCOIN_PRICE,
  marketCap: BITCOIN_PRICE * SUPPLY,
  marketCapRank: 1,
  fullyDilutedValuation: BITCOIN_PRICE * MOST,
  totalVolume: 25_000_000_000,
  high24h: 43_400,
  low24h: 42_100,
  priceChange24h: 500,
  priceChangePercentage1h: 0.1,
  priceChangePercentage24h: 1.18,
  priceChangePercentage7d: 2.4,
  priceChangePercentage30d: -3.1,
  priceChangePercentage1y: 86,
  marketCapChange24h: 500 * SUPPLY,
  marketCapChangePercentage24h: 1.18,
  circulatingSupply: SUPPLY,
  totalSupply: MOST,
  maxSupply: MOST,
  allTimeHigh: 69_045,
  allTimeHighDate: '2021-11-10T14:24:11.849Z',
  allTimeLow: 67.81,
  allTimeLowDate: '2013-07-06T00:00:00.000Z',
  sparkline: Array.from({ length: POINTS }, (_, point) =>
    Math.round(BITCOIN_PRICE * (1 - 0.024 * Math.cos((point / (POINTS - 1)) * (Math.PI / 2)))),
  ),
  updatedAt: new Date().toISOString(),
})
