import type { RecentAddress, RecentAddresses } from '#core/wallet-state/synced-data.ts'
import { addressesMatch } from '#packages/contacts/platform-contacts/find-contact.ts'

/** How many are kept for each currency. */
const KEPT = 20

/** With this one first. */
export function withRecentAddress(
  recents: RecentAddresses,
  currencyId: string,
  recent: RecentAddress,
): RecentAddresses {
  const others = (recents[currencyId] ?? []).filter(
    ({ address }) => !addressesMatch(address, recent.address),
  )
  return { ...recents, [currencyId]: [recent, ...others].slice(0, KEPT) }
}
