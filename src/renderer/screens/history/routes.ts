import type { RouteEntries } from '../../shell/root/route-table.ts'

export const routes = {
  '/history': () => import('./page/history-page.tsx'),
} satisfies RouteEntries
