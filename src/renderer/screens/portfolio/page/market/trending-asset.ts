import type { MarketItem } from '#core/market/market-api.ts'

/** What a tile of the market banner shows. Changes are in percentage points. */
export type TrendingAsset = ReturnType<typeof toTrendingAsset>

export function toTrendingAsset(item: MarketItem) {
  const { id, name, ticker, talisoIds, price, image = '', priceChangePercentage: change } = item
  return {
    id,
    name,
    ticker,
    talisoIds,
    price,
    image,
    priceChangePercentage1h: change['1h'] ?? 0,
    priceChangePercentage24h: change['24h'] ?? 0,
    priceChangePercentage7d: change['7d'] ?? 0,
    priceChangePercentage30d: change['30d'] ?? 0,
    priceChangePercentage1y: change['1y'] ?? 0,
  }
}
