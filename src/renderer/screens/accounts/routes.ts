import type { RouteEntries } from '#renderer/shell/routes/route-table.ts'

const accountPage = () => import('./account-page-choice.tsx')

export const routes = {
  '/accounts': () => import('./classic/list/accounts-page.tsx'),
  '/cryptos': () => import('./addresses/crypto-addresses-page.tsx'),
  // A token account under its parent, or an account.
  '/account/:parentId/:id/*': accountPage,
  '/account/:id/*': accountPage,
} satisfies RouteEntries
