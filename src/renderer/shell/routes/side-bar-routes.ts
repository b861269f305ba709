export const SIDEBAR_ROUTES = {
  home: '/',
  accounts: '/accounts',
  cryptos: '/cryptos',
  swap: '/swap',
  earn: '/earn',
  discover: '/platform',
  card: '/card-new-wallet',
  paytab: '/paytab',
  manager: '/manager',
} as const

export type SideBarKey = keyof typeof SIDEBAR_ROUTES

export const SIDEBAR_TRACKING_NAMES: Record<SideBarKey, string> = {
  home: '/portfolio',
  accounts: 'accounts',
  cryptos: 'cryptos',
  swap: 'swap',
  earn: 'earn',
  discover: 'platform',
  card: 'card',
  paytab: 'paytab',
  manager: 'manager',
}

export function isSideBarKey(value: string): value is SideBarKey {
  return Object.hasOwn(SIDEBAR_ROUTES, value)
}

/** The newer layout lists the accounts beside the assets that they hold. */
export function getAccountsEntryRoute(shouldDisplayAssetSection: boolean): string {
  return shouldDisplayAssetSection ? SIDEBAR_ROUTES.cryptos : SIDEBAR_ROUTES.accounts
}

const activeEntries: [path: RegExp, entry: SideBarKey][] = [
  [/^\/$/, 'home'],
  [/^\/account/, 'accounts'],
  [/^\/swap/, 'swap'],
  [/^\/earn$/, 'earn'],
  [/^\/paytab/, 'paytab'],
  [/^\/card/, 'card'],
  [/^\/manager/, 'manager'],
]

/** The entry under which the user is now, or the empty text. */
export function getActiveEntry(
  { pathname, search }: { pathname: string; search: string },
  shouldDisplayAssetSection: boolean,
): SideBarKey | '' {
  if (pathname === SIDEBAR_ROUTES.cryptos && shouldDisplayAssetSection) return 'accounts'
  if (pathname.startsWith(SIDEBAR_ROUTES.discover)) {
    return new URLSearchParams(search).get('returnTo') === SIDEBAR_ROUTES.paytab ? 'paytab' : ''
  }
  return activeEntries.find(([path]) => path.test(pathname))?.[1] ?? ''
}
