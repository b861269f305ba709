import type { RouteEntries } from '#renderer/shell/routes/route-table.ts'

export const routes = {
  '/manager': () => import('./page/manager-screen.tsx'),
  '/manager/reload': () => import('./page/manager-reload.tsx'),
} satisfies RouteEntries
