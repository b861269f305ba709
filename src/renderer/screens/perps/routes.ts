import type { RouteEntries } from '#renderer/shell/routes/route-table.ts'

export const routes = {
  '/perps': () => import('./perps-page.tsx'),
} satisfies RouteEntries
