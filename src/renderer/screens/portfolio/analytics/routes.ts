import type { RouteEntries } from '#renderer/shell/routes/route-table.ts'

export const routes = {
  '/analytics': () => import('./analytics-page.tsx'),
} satisfies RouteEntries
