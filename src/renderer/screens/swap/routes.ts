import type { RouteEntries } from '#renderer/shell/routes/route-table.ts'

export const routes = {
  '/swap/*': () => import('./swap-page.tsx'),
} satisfies RouteEntries
