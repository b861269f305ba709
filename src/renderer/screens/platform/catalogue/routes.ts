import type { RouteEntries } from '#renderer/shell/routes/route-table.ts'

export const routes = {
  '/platform': () => import('./catalogue-screen.tsx'),
  '/platform/:appId': () => import('./embedded-app-screen.tsx'),
} satisfies RouteEntries
