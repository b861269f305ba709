import { z } from 'zod'
import type { RecentAddresses } from '#core/wallet-state/synced-data.ts'
import { type Edits, editsSchema } from '../edits.ts'
import { createEditsModule } from './data-module.ts'

const recentAddressSchema = z.object({
  currencyId: z.string(),
  address: z.string(),
  ensName: z.string().optional(),
})
export type SyncedRecentAddress = z.infer<typeof recentAddressSchema>

/** For each currency. */
const KEPT = 20

export const recentAddressesModule = createEditsModule(editsSchema(recentAddressSchema), edits =>
  toEdits(toRecentAddresses(edits)),
)

/** The last use is the edit. */
export function toEdits(recents: RecentAddresses): Edits<SyncedRecentAddress> {
  const entries = Object.entries(recents).flatMap(([currencyId, addresses]) =>
    addresses.map(({ address, lastUsed, ensName }) => {
      const value = { currencyId, address, ...(ensName && { ensName }) }
      return [`${currencyId}/${address}`, { value, at: lastUsed }] as const
    }),
  )
  return Object.fromEntries(entries)
}

export function toRecentAddresses(edits: Edits<SyncedRecentAddress>): RecentAddresses {
  const recents: RecentAddresses = {}
  const latestFirst = Object.values(edits).sort(
    (a, b) => b.at - a.at || (a.value.address < b.value.address ? -1 : 1),
  )
  for (const { value, at } of latestFirst) {
    const { currencyId, ...recent } = value
    recents[currencyId] ??= []
    if (recents[currencyId].length < KEPT) recents[currencyId].push({ ...recent, lastUsed: at })
  }
  return recents
}
