import {
  type MARKET_SORTS,
  type MarketRecord,
  marketPaths,
  priceSourcePaths,
} from '#core/market/market-protocol.ts'
import { failure, type Query } from '../service.ts'
import type { Prices } from './countervalues.ts'
import { type Asset, worth } from './markets.ts'
import { fiatPrices } from './price-table.ts'
import { seededNumber } from './seeded-number.ts'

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
type Row = { asset: Asset; rank: number; cap: number; volume: number; change: number }

const orders: Record<Sort, (a: Row, b: Row) => number> = {
  'market-cap-rank': (a, b) => a.rank - b.rank,
  'market-cap-rank-desc': (a, b) => b.rank - a.rank,
  'positive-price-change': (a, b) => b.change - a.change,
  'negative-price-change': (a, b) => a.change - b.change,
  volume: (a, b) => a.volume - b.volume,
  'volume-desc': (a, b) => b.volume - a.volume,
}

export function marketRoutes(assets: Asset[], prices: Prices) {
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
      const rows = rankAssets(assets, prices, now)
        .filter(({ asset }) => isAskedFor(asset, query))
        .map(row => ({
          ...row,
          change: changeOver(prices, row.asset, to, now, spans[range] ?? DAY),
        }))
        .sort(orders[sort as Sort] ?? orders['market-cap-rank'])
      const start = (Number(page) - 1) * Number(pageSize)
      return rows
        .slice(start, start + Number(pageSize))
        .map(({ asset, rank }) => describeMarket(asset, rank, prices, to, now))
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

export function priceSourceRoutes(assets: Asset[], prices: Prices) {
  return {
    [decodeURIComponent(priceSourcePaths.chart(':id'))]: (query: Query) => {
      const { id, vs_currency: to = 'usd', days = '1' } = query
      const asset = assets.find(one => one.id === id)
      const now = Date.now()
      const span = days === 'max' ? 3 * 365 * DAY : Number(days) * DAY
      const points = 240
      if (!asset) throw failure(404, `no asset "${id}"`)
      if (!(span > 0)) throw failure(400, `"${days}" is no number of days`)
      return {
        prices: Array.from({ length: points + 1 }, (_, index) => {
          const time = Math.round(now - span + (index * span) / points)
          return [time, prices.rateAt(asset.markets[0].id, to, time)]
        }),
      }
    },
    [priceSourcePaths.counterCurrencies]: () => [
      'btc',
      'eth',
      ...Object.keys(fiatPrices).map(ticker => ticker.toLowerCase()),
    ],
    [priceSourcePaths.wholeMarket]: () => {
      const total = assets.reduce((sum, { markets: [main] }) => sum + worth(main), 0)
      return {
        data: {
          total_market_cap: Object.fromEntries(
            Object.entries(fiatPrices).map(([ticker, price]) => [
              ticker.toLowerCase(),
              total / price,
            ]),
          ),
          market_cap_change_percentage_24h_usd:
            assets[0] && changeOver(prices, assets[0], 'usd', Date.now(), DAY),
        },
      }
    },
  }
}

/** By what they are worth at this moment. */
function rankAssets(assets: Asset[], prices: Prices, now: number) {
  return assets
    .map(asset => {
      const [{ id, supply }] = asset.markets
      const cap = (prices.rateAt(id, 'usd', now) ?? 0) * supply
      return { asset, cap, volume: cap * turnoverOf(asset) }
    })
    .sort((a, b) => b.cap - a.cap)
    .map((row, index) => ({ ...row, rank: index + 1 }))
}

/** The share of an asset that changes hands within a day. */
const turnoverOf = ({ id }: Asset) => 0.03 * 3 ** seededNumber(`${id} turnover`, 0)

function isAskedFor(
  { id, markets }: Asset,
  { filter = '', ids, talisoIds, categories }: Query,
): boolean {
  const [{ name, ticker, isStable, isStock }] = markets
  const currencyIds = talisoIds?.split(',')
  return (
    `${name} ${ticker}`.toLowerCase().includes(filter.toLowerCase()) &&
    (!ids || ids.split(',').includes(id)) &&
    (!currencyIds || markets.some(market => currencyIds.includes(market.id))) &&
    (!categories || isInCategory(categories, { isStable, isStock }))
  )
}

export function isInCategory(
  category: string,
  { isStable, isStock }: { isStable: boolean; isStock: boolean },
): boolean {
  return (category === 'stablecoins' && isStable) || (category === 'stocks' && isStock)
}

export function describeMarket(
  asset: Asset,
  rank: number,
  prices: Prices,
  to: string,
  now: number,
): MarketRecord {
  const [{ id, name, ticker, supply, maxSupply }] = asset.markets
  const at = (ago: number) => prices.rateAt(id, to, now - ago) ?? 0
  const over = (span: number) => changeOver(prices, asset, to, now, span)
  const price = at(0)
  const week = Array.from({ length: 42 }, (_, index) => at((41 - index) * 4 * HOUR))
  const year = Array.from({ length: 73 }, (_, index) => 5 * index).map(days => ({
    days,
    price: at(days * DAY),
  }))
  const byPrice = year.toSorted((a, b) => a.price - b.price)
  const [lowest = { days: 0, price }, highest = lowest] = [byPrice[0], byPrice.at(-1)]
  const dateOf = ({ days }: { days: number }) => new Date(now - days * DAY).toISOString()
  return {
    id: asset.id,
    currencyId: id,
    talisoIds: asset.markets.map(market => market.id),
    ticker: ticker.toLowerCase(),
    name,
    image: null,
    marketCap: price * supply,
    marketCapRank: rank,
    fullyDilutedValuation: price * supply,
    totalVolume: price * supply * turnoverOf(asset),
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
    maxSupply,
    allTimeHigh: highest.price,
    allTimeHighDate: dateOf(highest),
    allTimeLow: lowest.price,
    allTimeLowDate: dateOf(lowest),
    sparkline: week,
    updatedAt: new Date(now).toISOString(),
  }
}

/** In percentage points. */
function changeOver(
  prices: Prices,
  { markets: [{ id }] }: Asset,
  to: string,
  now: number,
  span: number,
): number {
  const before = prices.rateAt(id, to, now - span)
  const after = prices.rateAt(id, to, now)
  return before && after ? (after / before - 1) * 100 : 0
}
