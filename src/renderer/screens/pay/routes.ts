import type { RouteEntries } from '#renderer/shell/routes/route-table.ts'

export const routes = {
  '/paytab': () => import('./page/pay-tab-screen.tsx'),
  '/card/country': () => import('./card-country/card-country-page.tsx'),
  '/card/:appId': () => import('./card-app/card-app-route.tsx'),
} satisfies RouteEntries
