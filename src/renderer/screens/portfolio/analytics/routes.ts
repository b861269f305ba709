import type { RouteEntries } from '../../../shell/root/route-table.ts'

export const routes = {
  '/analytics': () => import('./analytics-page.tsx'),
} satisfies RouteEntries
