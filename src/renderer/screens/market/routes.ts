import type { RouteEntries } from '#renderer/shell/routes/route-table.ts'

export const routes = {
  '/market': () => import('./list/market-page.tsx'),
  '/market/:currencyId': () => import('./coin/market-coin-page.tsx'),
} satisfies RouteEntries
