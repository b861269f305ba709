import type { RouteEntries } from '#renderer/shell/routes/route-table.ts'

const openCardProgram = () => import('./card-program-screen.tsx')

export const routes = {
  // Pages below it lead back to it.
  '/card': openCardProgram,
  '/card-new-wallet': openCardProgram,
  '/earn': () => import('./earn-page.tsx'),
} satisfies RouteEntries
