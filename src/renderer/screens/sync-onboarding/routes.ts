import type { RouteEntries } from '#renderer/shell/routes/route-table.ts'

export const routes = {
  '/onboarding/sync/:deviceModelId': () =>
    import('./companion/connection/sync-onboarding-connection.tsx'),
  '/onboarding/sync/manual/:deviceModelId': () => import('./companion/companion-page.tsx'),
  '/onboarding/sync/completion': () =>
    import('./companion/completion/sync-onboarding-completion.tsx'),
} satisfies RouteEntries
