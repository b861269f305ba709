import type { RouteEntries } from '#renderer/shell/routes/route-table.ts'

export const routes = {
  '/contacts': () => import('./page/contacts-route.tsx'),
} satisfies RouteEntries
