type BackPathKey = 'historyBackPath' | 'cryptoAddressesBackPath'

/** Options of a navigation to a page whose back button returns to `path`. */
export function makeBackPathState(key: BackPathKey, path: string) {
  return { state: { [key]: path } }
}

/** The way back that the page before left in the router's state, unless it leads out or in a circle. */
export function getSafeBackPath(
  state: unknown,
  key: BackPathKey,
  excludedRoutes: readonly string[] = [],
): string | undefined {
  const address = state instanceof Object && key in state && (state as Record<string, unknown>)[key]
  if (typeof address !== 'string' || !address.startsWith('/') || address.includes('..')) return
  const [, path = '', query = ''] = /^([^?#]*)(\?[^#]*)?/.exec(address) ?? []
  const isExcluded = excludedRoutes.some(route => path === route || path.startsWith(`${route}/`))
  return isExcluded ? undefined : path + query
}

export function getCryptoAddressesBackPath(state: unknown): string | undefined {
  return getSafeBackPath(state, 'cryptoAddressesBackPath', ['/cryptos'])
}
