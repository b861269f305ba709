import type { MarketRange } from '#core/market/market-api.ts'

/** The ranges of an asset's chart, with those of the market that they ask for. */
export const assetRanges = {
  '1d': '24h',
  '1w': '7d',
  '1m': '30d',
  '6m': '6m',
  '1y': '1y',
} satisfies Record<string, MarketRange>

export type AssetRange = keyof typeof assetRanges
export const assetRangeKeys = Object.keys(assetRanges) as AssetRange[]
