import {
  type MARKET_SORTS,
  type MarketRecord,
  marketPaths,
  priceSourcePaths,
} from '#core/market/market-protocol.ts'
import { failure, type Query } from '../service.ts'
import type { Prices } from './countervalues.ts'
import { type Market, worth } from './markets.ts'
import { fiatPrices } from './price-table.ts'

const HOUR = 3_600_000
const DAY = 24 * HOUR

const spans: Record<string, number> = {
  '1h': HOUR,
  '24h': DAY,
  '7d': 7 * DAY,
  '30d': 30 * DAY,
  '6m': 182 * DAY,
  '1y': 365 * DAY,
}

type Sort = (typeof MARKET_SORTS)[number]
type Row = { market: Market; rank: number; change: number }

const orders: Record<Sort, (a: Row, b: Row) => number> = {
  'market-cap-rank': (a, b) => a.rank - b.rank,
  'market-cap-rank-desc': (a, b) => b.rank - a.rank,
  'positive-price-change': (a, b) => b.change - a.change,
  'negative-price-change': (a, b) => a.change - b.change,
  volume: (a, b) => worth(b.market) - worth(a.market),
  'volume-desc': (a, b) => worth(a.market) - worth(b.market),
}

export function marketRoutes(markets: Market[], prices: Prices) {
  return {
    [marketPaths.markets]: (query: Query) => {
      const {
        to = 'usd',
        sort = 'market-cap-rank',
        range = '24h',
        page = '1',
        pageSize = '20',
      } = query
      const now = Date.now()
      const rows = markets
        .map(
          (market, index): Row => ({
            market,
            rank: index + 1,
            change: changeOver(prices, market.id, to, now, spans[range] ?? DAY),
          }),
        )
        .filter(({ market }) => isAskedFor(market, query))
        .sort(orders[sort as Sort] ?? orders['market-cap-rank'])
      const start = (Number(page) - 1) * Number(pageSize)
      return rows
        .slice(start, start + Number(pageSize))
        .map(({ market, rank }) => describeMarket(market, rank, prices, to, now))
    },
    [marketPaths.altSeasonIndex]: () => ({ value: 38 }),
    [marketPaths.fearAndGreedIndex]: () => {
      const now = new Date().toISOString()
      return {
        data: { value: 57, value_classification: 'Neutral', update_time: now },
        status: { timestamp: now, error_code: 0, error_message: '', elapsed: 1, credit_count: 0 },
      }
    },
  }
}

/** The price source names its coins by market id, which the sandbox keeps equal to currency ids. */
export function priceSourceRoutes(markets: Market[], prices: Prices) {
  const chart =
    ({ id }: Market) =>
    (query: Query) => {
      const { vs_currency: to = 'usd', days = '1' } = query
      const now = Date.now()
      const span = days === 'max' ? 3 * 365 * DAY : Number(days) * DAY
      const points = 240
      if (!(span > 0)) throw failure(400, `"${days}" is no number of days`)
      return {
        prices: Array.from({ length: points + 1 }, (_, index) => {
          const time = Math.round(now - span + (index * span) / points)
          return [time, prices.rateAt(id, to, time)]
        }),
      }
    }
  return {
    [priceSourcePaths.counterCurrencies]: () => [
      'btc',
      'eth',
      ...Object.keys(fiatPrices).map(ticker => ticker.toLowerCase()),
    ],
    [priceSourcePaths.wholeMarket]: () => {
      const total = markets.reduce((sum, market) => sum + worth(market), 0)
      return {
        data: {
          total_market_cap: Object.fromEntries(
            Object.entries(fiatPrices).map(([ticker, price]) => [
              ticker.toLowerCase(),
              total / price,
            ]),
          ),
          market_cap_change_percentage_24h_usd: changeOver(
            prices,
            'bitcoin',
            'usd',
            Date.now(),
            DAY,
          ),
        },
      }
    },
    ...Object.fromEntries(
      markets.map(market => [priceSourcePaths.chart(market.id), chart(market)]),
    ),
  }
}

function isAskedFor(market: Market, { filter = '', ids, talisoIds, categories }: Query): boolean {
  const isIn = (list: string | undefined) => !list || list.split(',').includes(market.id)
  const words = `${market.name} ${market.ticker}`.toLowerCase()
  const isInCategory = !categories || (categories.includes('stablecoins') && market.isStable)
  return words.includes(filter.toLowerCase()) && isIn(ids) && isIn(talisoIds) && isInCategory
}

export function describeMarket(
  { id, name, ticker, supply }: Market,
  rank: number,
  prices: Prices,
  to: string,
  now: number,
): MarketRecord {
  const at = (ago: number) => prices.rateAt(id, to, now - ago) ?? 0
  const over = (span: number) => changeOver(prices, id, to, now, span)
  const price = at(0)
  const week = Array.from({ length: 42 }, (_, index) => at((41 - index) * 4 * HOUR))
  const year = Array.from({ length: 365 }, (_, days) => ({ days, price: at(days * DAY) }))
  const byPrice = year.toSorted((a, b) => a.price - b.price)
  const [lowest = { days: 0, price }, highest = lowest] = [byPrice[0], byPrice.at(-1)]
  const dateOf = ({ days }: { days: number }) => new Date(now - days * DAY).toISOString()
  return {
    id,
    currencyId: id,
    talisoIds: [id],
    ticker: ticker.toLowerCase(),
    name,
    image: null,
    marketCap: price * supply,
    marketCapRank: rank,
    fullyDilutedValuation: price * supply,
    totalVolume: (price * supply) / 30,
    high24h: Math.max(...week.slice(-6), price),
    low24h: Math.min(...week.slice(-6), price),
    price,
    priceChange24h: price - at(DAY),
    priceChangePercentage1h: over(HOUR),
    priceChangePercentage24h: over(DAY),
    priceChangePercentage7d: over(7 * DAY),
    priceChangePercentage30d: over(30 * DAY),
    priceChangePercentage6m: over(182 * DAY),
    priceChangePercentage1y: over(365 * DAY),
    marketCapChange24h: (price - at(DAY)) * supply,
    marketCapChangePercentage24h: over(DAY),
    circulatingSupply: supply,
    totalSupply: supply,
    maxSupply: null,
    allTimeHigh: highest.price,
    allTimeHighDate: dateOf(highest),
    allTimeLow: lowest.price,
    allTimeLowDate: dateOf(lowest),
    sparkline: week,
    updatedAt: new Date(now).toISOString(),
  }
}

/** In percentage points. */
function changeOver(prices: Prices, id: string, to: string, now: number, span: number): number {
  const before = prices.rateAt(id, to, now - span)
  const after = prices.rateAt(id, to, now)
  return before && after ? (after / before - 1) * 100 : 0
}
