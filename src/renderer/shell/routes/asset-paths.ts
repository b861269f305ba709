export function getAssetPath(id: string): string {
  return `/asset/${encodeOnce(id)}`
}

/** The newer layout shows what the user holds of an asset on the page of its market data. */
export function getAssetOrMarketBasePath(shouldDisplayAggregatedAssets: boolean): string {
  return shouldDisplayAggregatedAssets ? '/asset' : '/market'
}

export function getAssetOrMarketPath(id: string, shouldDisplayAggregatedAssets: boolean): string {
  return `${getAssetOrMarketBasePath(shouldDisplayAggregatedAssets)}/${encodeOnce(id)}`
}

export function isAssetOrMarketPath(path: string): boolean {
  return /^\/(asset|market)\/[^/]+(\/|$)/.test(path)
}

/** Ids out of an address are encoded already. */
function encodeOnce(id: string): string {
  try {
    return encodeURIComponent(decodeURIComponent(id))
  } catch {
    return encodeURIComponent(id) // a percent sign of its own
  }
}
