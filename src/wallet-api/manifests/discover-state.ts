import type { KovaAppManifest } from '../types/kova-app-manifest.ts'

/** What the wallet remembers of embedded apps, under the key "discover" of its database. */
export type DiscoverState = {
  /** Newest first. */
  recentlyUsed: { id: string; usedAt: string }[]
  /** By app id, the account that was chosen last. */
  currentAccountHist: Record<string, string>
  cacheBustedKovaApps: Record<string, number>
  /** Manifests that the user added. */
  localKovaApp: KovaAppManifest[]
}

export const DEFAULT_DISCOVER_STATE: DiscoverState = {
  recentlyUsed: [],
  currentAccountHist: {},
  cacheBustedKovaApps: { init: 1 },
  localKovaApp: [],
}
