import type { RouteEntries } from '#renderer/shell/routes/route-table.ts'

export const routes = {
  '/exchange': () => import('./exchange-page.tsx'),
  '/exchange/:appId': () => import('./exchange-page.tsx'),
} satisfies RouteEntries
