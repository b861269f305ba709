const exactRoutes = [
  ...['/', '/market', '/analytics', '/cryptos', '/assets', '/earn', '/perps', '/borrow'],
  ...['/history', '/contacts', '/devtools', '/paytab'],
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
