import type { RouteEntries } from '#renderer/shell/routes/route-table.ts'

export const routes = {
  '/post-onboarding': () => import('./hub/post-onboarding-page.tsx'),
  '/restova/:appId': () => import('./restova-page.tsx'),
} satisfies RouteEntries
