import type { RouteEntries } from '#renderer/shell/routes/route-table.ts'

export const routes = {
  '/history': () => import('./page/history-page.tsx'),
} satisfies RouteEntries
