import { AssetCategory } from '#core/market/assets-data.ts'

export const ALL = 'all'
/** Not a category of the service: the user's own choice. */
export const FAVOURITES = 'favorites'

export const marketTabs = [ALL, FAVOURITES, AssetCategory.Stablecoins, AssetCategory.Stocks].map(
  value => ({ value, labelKey: `market.assets.categories.${value}` }),
)

/** An older or newer version may have stored one that this one lacks. */
export function parseMarketCategory(stored: string): string {
  return marketTabs.some(({ value }) => value === stored) ? stored : ALL
}

/** What the service is asked for. */
export function toServiceCategories(category: string): string[] {
  return category === ALL || category === FAVOURITES ? [] : [category]
}
