const exactRoutes = [
  '/',
  '/market',
  '/analytics',
  '/cryptos',
  '/assets',
  '/earn',
  '/perps',
  '/borrow',
  '/history',
  '/contacts',
  '/devtools',
  '/paytab',
]
const prefixes = ['/card', '/swap', '/exchange']

type Options = { shouldDisplayAggregatedAssets: boolean }

/** Routes of the newer layout, which lies on the canvas over the full width. */
export function isWalletLayoutRoute(
  path: string,
  { shouldDisplayAggregatedAssets }: Options,
): boolean {
  if (exactRoutes.includes(path)) return true
  const all = shouldDisplayAggregatedAssets ? [...prefixes, '/asset'] : prefixes
  return all.some(prefix => path.startsWith(prefix))
}

/** Screens that guide the user step by step stand alone, without the ways to other pages. */
export function isFullWindowRoute(path: string): boolean {
  return /^\/((sync-)?onboarding(?!\/settings)|USBTroubleshooting)(\/|$)/.test(path)
}

export function isRestovaOrPerpsRoute(path: string): boolean {
  return /^\/restova\/[^/]+$|^\/perps(\/|$)/.test(path)
}

export function isAssetRoute(path: string): boolean {
  return /^\/asset(\/|$)/.test(path)
}

export function isAccountRoute(path: string): boolean {
  return path.startsWith('/account/')
}

/** What stands beside the page: the card's pieces, the swap's, or nothing. */
export function getRouteVariant(
  path: string,
  {
    shouldDisplayAggregatedAssets,
    isAccountDetailPage,
  }: Options & { isAccountDetailPage: boolean },
): 'card' | 'swap' | undefined {
  if (path === '/paytab') return 'card'
  const hasSwap =
    path === '/' ||
    path === '/analytics' ||
    (shouldDisplayAggregatedAssets && isAssetRoute(path)) ||
    (isAccountDetailPage && isAccountRoute(path))
  return hasSwap ? 'swap' : undefined
}

export function getPageViewId(path: string): string {
  return `page-view-${path.replace(/^\/+/, '') || 'dashboard'}`
}
