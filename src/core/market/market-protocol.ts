import { z } from 'zod'
import { unitSchema } from '#core/currencies/unit-schema.ts'
import { listOf } from '#core/network/answer-fields.ts'
import { readableList, readableTable } from './readable-entries.ts'

/** Market lists and indexes, below the address in `TALISO_COUNTERVALUES_API`. */
export const marketPaths = {
  markets: '/v3/markets',
  altSeasonIndex: '/v3/indexes/alt-season',
  fearAndGreedIndex: '/v3/indexes/fear-and-greed',
} as const

/** The price source, below the address in `COINGECKO_API_URL`. */
export const priceSourcePaths = {
  counterCurrencies: '/simple/supported_vs_currencies',
  wholeMarket: '/global',
  chart: (marketId: string) => `/coins/${encodeURIComponent(marketId)}/market_chart`,
} as const

/** Assets and their networks, below the address in `ASSETS_DATA_API`. */
export const assetsDataPath = '/v1/assets'

export const MARKET_SORTS = [
  'market-cap-rank',
  'market-cap-rank-desc',
  'positive-price-change',
  'negative-price-change',
  'volume',
  'volume-desc',
] as const

export type MarketsQuery = {
  to: string
  sort?: (typeof MARKET_SORTS)[number]
  /** The range that the price-change orders look at: `1h`, `24h`, `7d`, `30d`, `6m`, `1y`. */
  range?: string
  /** Starts at 1. */
  page?: number
  pageSize?: number
  /** Matches names and tickers. */
  filter?: string
  /** Market ids, joined by commas. */
  ids?: string
  /** Currency ids, joined by commas. */
  talisoIds?: string
  /** Categories, joined by commas. */
  categories?: string
  /** Only markets of currencies that the wallet holds accounts of. */
  supported?: boolean
}

// The large schemas are made when they are first used: no answer comes before the first picture.

/** An odd figure counts as not told. */
const number = z.number().nullish().catch(null)
const text = z.string().nullish().catch(null)

const marketRecordSchema = z.lazy(() =>
  z.object({
    id: z.string(),
    currencyId: text,
    talisoIds: listOf(z.string()),
    ticker: z.string(),
    name: z.string(),
    image: text,
    marketCap: number,
    marketCapRank: number,
    fullyDilutedValuation: number,
    totalVolume: number,
    high24h: number,
    low24h: number,
    price: number,
    priceChange24h: number,
    /** Changes are in percentage points. */
    priceChangePercentage1h: number,
    priceChangePercentage24h: number,
    priceChangePercentage7d: number,
    priceChangePercentage30d: number,
    priceChangePercentage6m: number,
    priceChangePercentage1y: number,
    marketCapChange24h: number,
    marketCapChangePercentage24h: number,
    circulatingSupply: number,
    totalSupply: number,
    maxSupply: number,
    allTimeHigh: number,
    allTimeLow: number,
    allTimeHighDate: text,
    allTimeLowDate: text,
    /** Prices of the last seven days, oldest first. */
    sparkline: z.array(z.number()).nullish().catch(null),
    updatedAt: text,
  }),
)

export const marketListSchema = readableList(marketRecordSchema)
export type MarketRecord = z.infer<typeof marketRecordSchema>

export const counterCurrenciesSchema = readableList(z.string().min(1))

export const wholeMarketSchema = z.object({
  data: z.object({
    total_market_cap: readableTable(z.number()),
    market_cap_change_percentage_24h_usd: z.number(),
  }),
})

/** Pairs of a time in milliseconds and a price, oldest first. */
export const chartSchema = z.object({ prices: readableList(z.tuple([z.number(), z.number()])) })

export const altSeasonSchema = z.object({ value: z.number() })

export const fearAndGreedSchema = z.object({
  data: z.object({
    value: z.number().min(0).max(100),
    value_classification: z.string(),
    update_time: z.string(),
  }),
  status: z.object({
    timestamp: z.string(),
    error_code: z.union([z.number(), z.string()]),
    error_message: z.string(),
    elapsed: z.number(),
    credit_count: z.number(),
    notice: z.string().optional(),
  }),
})
export type FearAndGreedResponse = z.infer<typeof fearAndGreedSchema>

export type AssetsDataQuery = {
  product: string
  version: string
  /** Continues behind the page that gave this cursor. */
  cursor?: string
  pageSize?: number
  search?: string
  /** Currency ids, joined by commas. */
  currencyIds?: string
  category?: string
  useCase?: string
  includeTestNetworks?: boolean
}

/** A coin is named by its id alone: the wallet has its own table of coins. */
const coinSchema = z.object({ type: z.literal('CryptoCurrency'), id: z.string() })

const tokenUnitSchema = unitSchema.extend({ prefixCode: z.boolean().optional() })

const tokenSchema = z.object({
  type: z.literal('TokenCurrency'),
  id: z.string(),
  name: z.string(),
  ticker: z.string(),
  units: z.tuple([tokenUnitSchema], tokenUnitSchema),
  contractAddress: z.string(),
  parentCurrencyId: z.string(),
  tokenType: z.string(),
  delisted: z.boolean().optional(),
})

const interestRateSchema = z.object({
  /** A fraction: 0.035 is 3.5 %. */
  value: z.number(),
  type: z.enum(['NRR', 'APY', 'APR']),
})

export const assetsDataSchema = z.lazy(() =>
  z.object({
    /** By meta-currency id, `urn:crypto:meta-currency:<slug>`. */
    cryptoAssets: readableTable(
      z.object({
        id: z.string(),
        ticker: z.string(),
        name: z.string(),
        /** Network id to currency id. */
        assetsIds: readableTable(z.string()),
      }),
    ),
    networks: readableTable(z.object({ id: z.string(), name: z.string() })),
    cryptoOrTokenCurrencies: readableTable(z.discriminatedUnion('type', [coinSchema, tokenSchema])),
    /** By currency id. */
    interestRates: readableTable(interestRateSchema),
    /** By meta-currency id. */
    markets: readableTable(marketRecordSchema.unwrap().partial()),
    currenciesOrder: z.object({
      key: z.string(),
      order: z.string(),
      metaCurrencyIds: z.array(z.string()),
    }),
    pagination: z.object({ nextCursor: z.string().nullish() }),
  }),
)
export type AssetsDataAnswer = z.infer<typeof assetsDataSchema>
