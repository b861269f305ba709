/** The namespace with the wallet's own data. */
export const APP_NAMESPACE = 'app'

/** Top-level keys of the namespace "app". A new one is added here when something new is stored. */
export const APP_NAMESPACE_ALLOWED_KEY_PATHS = [
  'accounts',
  'appStorage',
  'cardSession',
  'countervalues',
  'discover',
  'history',
  'identities',
  'knownDevices',
  'market',
  'marketBanner',
  'payCardBalance',
  'payCardFeatureTour',
  'payCardLoginIntro',
  'payCardOnboardingWidget',
  'payRequestVerifyHint',
  'pendingRents',
  'postOnboarding',
  'refusedAddresses',
  'settings',
  'stablecoins',
  'trustchain',
  'user',
  'wallet',
]

/**
 * Keys of the namespace "app" that the user's password encrypts: what tells of accounts, also by the
 * coins whose prices are kept or by ids that can be tried out. They share one file, so that one rename
 * moves all of them from one password to the next.
 */
export const ENCRYPTED_KEYS = [
  'accounts',
  'appStorage',
  'cardSession',
  'countervalues',
  'discover',
  'payCardOnboardingWidget',
  'pendingRents',
  'refusedAddresses',
  'trustchain',
  'wallet',
]

/** Those among them that are not stored at all without a password. */
export const SECRET_KEYS = ['cardSession']

/**
 * The parts of accounts that no start needs at once: payments, what their chain tells of them, and the
 * branches of addresses of Bitcoin's family.
 */
export const LONG_LISTS: ReadonlySet<string> = new Set([
  'operations',
  'olderMovements',
  'transactions',
  'branches',
])

/** Keys of the namespace "app" that can be fetched again. */
export const CACHE_KEYS = ['countervalues', 'market', 'stablecoins']
