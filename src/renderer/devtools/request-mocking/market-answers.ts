import { marketPaths, type MarketRecord } from '#core/market/market-protocol.ts'
import type { Answers } from './find-answer.ts'

const DAY = 24 * 60 * 60 * 1000
const PRICE = 43000
const SUPPLY = 19_600_000

/** Bitcoin alone, at the price that the other answers give. */
const listSampleMarkets = (): MarketRecord[] => [
  {
    id: 'bitcoin',
    currencyId: 'bitcoin',
    talisoIds: ['bitcoin'],
    ticker: 'btc',
    name: 'Bitcoin',
  },
]
