import type { RouteEntries } from '#renderer/shell/routes/route-table.ts'

export const routes = {
  '/platform': () => import('./catalogue-page.tsx'),
  '/platform/:appId': () => import('./embedded-app-screen.tsx'),
} satisfies RouteEntries
