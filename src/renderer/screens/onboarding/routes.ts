import type { RouteEntries } from '#renderer/shell/routes/route-table.ts'

export const routes = {
  '/onboarding/*': () => import('./container/onboarding-container.tsx'),
  '/onboarding/settings/*': () => import('./container/onboarding-settings-page.tsx'),
} satisfies RouteEntries
