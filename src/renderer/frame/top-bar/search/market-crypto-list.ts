import type { AssetsData } from '#core/market/assets-data.ts'
import type { MarketItem } from '#core/market/market-api.ts'
import { navigationIdOf, pickMetaCurrencyAsset } from '#core/market/meta-assets.ts'

/** What the search shows of a market. */
export type MarketRow = MarketItem

/**
 * The assets as market rows. Their prices are in dollars; `rate` is what one dollar is worth in the
 * user's currency.
 */
export function buildMarketCryptoList(
  data: AssetsData | undefined,
  rate = 1,
  excludedNetworks: readonly string[] = [],
): MarketRow[] {
  if (!data) return []
  return data.currenciesOrder.metaCurrencyIds.flatMap(metaId => {
    const asset = data.cryptoAssets[metaId]
    const networks = Object.keys(asset?.assetsIds ?? {})
    const isExcluded =
      networks.length > 0 && networks.every(network => excludedNetworks.includes(network))
    const representative = pickMetaCurrencyAsset(metaId, data)
    const currencyId = representative?.id ?? Object.values(asset?.assetsIds ?? {})[0]
    if (!asset || isExcluded || !currencyId) return []

    const market = representative && data.markets[representative.id]
    return {
      id: navigationIdOf(market?.id ?? asset.id),
      name: asset.name,
      ticker: asset.ticker,
      talisoIds: [currencyId],
      ...(market?.image && { image: market.image }),
      price: (market?.price ?? 0) * rate,
      priceChangePercentage: { '24h': market?.priceChangePercentage24h ?? 0 },
    }
  })
}
