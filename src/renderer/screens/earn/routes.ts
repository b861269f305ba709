import type { RouteEntries } from '#renderer/shell/routes/route-table.ts'

export const routes = {
  '/card-new-wallet': () => import('./card-program-screen.tsx'),
  '/earn': () => import('./earn-page.tsx'),
} satisfies RouteEntries
