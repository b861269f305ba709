export const assetsCategories = ['cryptos', 'stablecoins', 'stocks'] as const
export type AssetsCategory = (typeof assetsCategories)[number]

export const ASSETS_CATEGORY_PARAM = 'category'

export function getAssetsPath(category: AssetsCategory): string {
  return `/assets?${new URLSearchParams({ [ASSETS_CATEGORY_PARAM]: category })}`
}

export function parseAssetsCategory(query: URLSearchParams): AssetsCategory {
  const given = query.get(ASSETS_CATEGORY_PARAM)
  return assetsCategories.find(category => category === given) ?? 'stablecoins'
}
