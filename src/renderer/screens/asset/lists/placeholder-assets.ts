import type { AssetsData } from '#core/market/assets-data.ts'
import { pickMetaCurrencyAsset } from '#core/market/meta-assets.ts'
import type { AssetEntry } from './asset-entry.ts'

/** Well-known assets in the order of the catalogue, for lists of people who hold little. */
export function buildPlaceholderAssets(
  data: AssetsData,
  stablecoinTickers: ReadonlySet<string>,
): { cryptos: AssetEntry[]; stablecoins: AssetEntry[] } {
  const cryptos: AssetEntry[] = []
  const stablecoins: AssetEntry[] = []
  for (const metaCurrencyId of data.currenciesOrder.metaCurrencyIds) {
    const currency = pickMetaCurrencyAsset(metaCurrencyId, data)
    if (!currency) continue
    const ticker = data.cryptoAssets[metaCurrencyId]?.ticker.toUpperCase() ?? ''
    const list = stablecoinTickers.has(ticker) ? stablecoins : cryptos
    list.push({
      currency,
      marketId: data.markets[currency.id]?.id ?? metaCurrencyId,
      balance: 0,
      value: 0,
      distribution: 0,
      accounts: [],
      isPlaceholder: true,
    })
  }
  return { cryptos, stablecoins }
}

/** Fills a short list up to `length` with the placeholders that it lacks. */
export function fillWithPlaceholderAssets(
  list: AssetEntry[],
  placeholders: readonly AssetEntry[],
  length: number,
): AssetEntry[] {
  if (list.length >= length) return list
  const listed = new Set(list.map(({ currency }) => currency.id))
  const missing = placeholders.filter(({ currency }) => !listed.has(currency.id))
  return [...list, ...missing.slice(0, length - list.length)]
}
