import { getAccountAlias } from '#core/accounts/account-alias.ts'
import { ownValue } from '#core/collections/own-value.ts'
import type { Account } from '#core/model/account.ts'
import type { KovaAppManifest } from '../types/kova-app-manifest.ts'

/** What the wallet remembers of embedded apps, under the key "discover" of its database. */
export type DiscoverState = {
  /** Newest first. */
  recentlyUsed: { id: string; usedAt: string }[]
  /** By app id, the account that was chosen last. */
  currentAccountHist: Record<string, string>
  /** By app id, the accounts that the user has ever chosen for it. Their tokens go with them. */
  chosenAccounts: Record<string, string[]>
  cacheBustedKovaApps: Record<string, number>
  /** Manifests that the user added. */
  localKovaApp: KovaAppManifest[]
}

export const DEFAULT_DISCOVER_STATE: DiscoverState = {
  recentlyUsed: [],
  currentAccountHist: {},
  chosenAccounts: {},
  cacheBustedKovaApps: { init: 1 },
  localKovaApp: [],
}

export function isChosenAccount(state: DiscoverState, appId: string, { id }: Account): boolean {
  return listChosen(state, appId).includes(getAccountAlias(id))
}

/** By their aliases. */
export function addChosenAccounts(
  state: DiscoverState,
  appId: string,
  added: readonly string[],
): DiscoverState {
  const known = listChosen(state, appId)
  if (added.every(id => known.includes(id))) return state
  const ids = [...new Set([...known, ...added])]
  return { ...state, chosenAccounts: { ...state.chosenAccounts, [appId]: ids } }
}

/** Also the one that an earlier version knows of. */
function listChosen({ chosenAccounts, currentAccountHist }: DiscoverState, appId: string) {
  return [ownValue(chosenAccounts, appId) ?? [], ownValue(currentAccountHist, appId) ?? []].flat()
}
