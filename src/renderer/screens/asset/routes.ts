import type { RouteEntries } from '../../shell/root/route-table.ts'

export const routes = {
  '/asset/*': () => import('./asset-page.tsx'),
} satisfies RouteEntries
