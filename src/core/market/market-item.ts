import type { MarketRecord } from './market-protocol.ts'
import { drawSparkline, type Sparkline } from './sparkline.ts'

const MARKET_RANGES = ['1h', '24h', '7d', '30d', '6m', '1y'] as const
export type MarketRange = (typeof MARKET_RANGES)[number]

/** Amounts are in whole units of the counter currency that was asked for. */
export type MarketItem = {
  id: string
  /** The wallet's own ids of the currencies behind this market. */
  talisoIds: string[]
  name: string
  ticker: string
  image?: string
  price?: number
  marketcap?: number
  marketcapRank?: number
  totalVolume?: number
  high24h?: number
  low24h?: number
  /** In percentage points. */
  priceChangePercentage: Partial<Record<MarketRange, number>>
  marketCapChangePercentage24h?: number
  circulatingSupply?: number
  totalSupply?: number
  maxSupply?: number
  ath?: number
  /** ISO text. */
  athDate?: string
  atl?: number
  atlDate?: string
  sparklineIn7d?: Sparkline
}

export function toMarketItem(record: MarketRecord): MarketItem {
  const given = withoutNulls(record)
  return {
    id: given.id,
    talisoIds: given.talisoIds,
    name: given.name,
    ticker: given.ticker,
    image: given.image,
    price: given.price,
    marketcap: given.marketCap,
    marketcapRank: given.marketCapRank,
    totalVolume: given.totalVolume,
    high24h: given.high24h,
    low24h: given.low24h,
    priceChangePercentage: {
      '1h': given.priceChangePercentage1h,
      '24h': given.priceChangePercentage24h,
      '7d': given.priceChangePercentage7d,
      '30d': given.priceChangePercentage30d,
      '6m': given.priceChangePercentage6m,
      '1y': given.priceChangePercentage1y,
    },
    marketCapChangePercentage24h: given.marketCapChangePercentage24h,
    circulatingSupply: given.circulatingSupply,
    totalSupply: given.totalSupply,
    maxSupply: given.maxSupply,
    ath: given.allTimeHigh,
    athDate: given.allTimeHighDate,
    atl: given.allTimeLow,
    atlDate: given.allTimeLowDate,
    sparklineIn7d: given.sparkline && drawSparkline(given.sparkline),
  }
}

type WithoutNulls<T> = { [Key in keyof T]: Exclude<T[Key], null> }

function withoutNulls<T extends object>(record: T): WithoutNulls<T> {
  const entries = Object.entries(record).filter(([, value]) => value !== null)
  return Object.fromEntries(entries) as WithoutNulls<T>
}
