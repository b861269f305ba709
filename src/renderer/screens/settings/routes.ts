import type { RouteEntries } from '#renderer/shell/routes/route-table.ts'

export const routes = {
  '/settings/*': () => import('./page/settings-page.tsx'),
} satisfies RouteEntries
