import type { RouteEntries } from '#renderer/shell/routes/route-table.ts'

export const routes = {
  '/': () => import('./page/portfolio-page.tsx'),
  '/assets': () => import('./all-assets/assets-page.tsx'),
} satisfies RouteEntries
