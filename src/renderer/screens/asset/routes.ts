import type { RouteEntries } from '#renderer/shell/routes/route-table.ts'

export const routes = {
  '/asset/*': () => import('./asset-page.tsx'),
} satisfies RouteEntries
