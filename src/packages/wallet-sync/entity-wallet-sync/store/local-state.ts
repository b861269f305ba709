import type { Dispatch, UnknownAction } from '@reduxjs/toolkit'
import { dequal } from 'dequal'
import { isMadeUpAccountId } from '#core/accounts/account-id.ts'
import { bulkSetAccountNames } from '#core/wallet-state/account-names.ts'
import {
  setNonImportedAccounts,
  updateRecentAddresses,
  walletSyncUpdate,
} from '#core/wallet-state/synced-data.ts'
import { type Contact, drawContacts, listContactEntries } from '../contacts/contact-entries.ts'
import { type Edits, withUnstamped } from '../edits.ts'
import { toSyncedAccount, withoutRemovedAccounts } from '../modules/accounts-module.ts'
import { toEdits, toRecentAddresses } from '../modules/recent-addresses-module.ts'
import type {
  WalletSyncDistantState,
  WalletSyncLocalState,
  WalletSyncModules,
} from '../modules/wallet-sync-modules.ts'
import { makeSaveNewUpdate } from '../save-new-update.ts'
import { setSyncedEdits, type WalletSyncRoot } from './synced-edits.slice.ts'

export type WalletSyncStore = {
  getState(): WalletSyncRoot
  dispatch: Dispatch<UnknownAction>
}

export function selectLocalState(state: WalletSyncRoot): WalletSyncLocalState {
  const { accounts, contacts, syncedEdits, walletState } = state
  const synced = Object.fromEntries(accounts.map(one => [one.id, toSyncedAccount(one)]))
  return {
    accounts: {
      edits: withoutMadeUp(withUnstamped(syncedEdits.accounts, synced)),
      accounts,
      nonImported: walletState.nonImportedAccountInfos,
    },
    accountNames: withoutMadeUp(withUnstamped(syncedEdits.accountNames, walletState.accountNames)),
    contacts: withUnstamped(syncedEdits.contacts, listContactEntries(contacts?.contacts ?? [])),
    recentAddresses: toEdits(walletState.recentAddresses),
  }
}

/** Elsewhere nothing tells accounts that nobody owns from the user's own. */
const withoutMadeUp = <Value>(edits: Edits<Value>): Edits<Value> =>
  Object.fromEntries(Object.entries(edits).filter(([accountId]) => !isMadeUpAccountId(accountId)))

export const latestDistantStateSelector = ({ walletState }: WalletSyncRoot) =>
  walletState.walletSyncState.data as WalletSyncDistantState | null
export const latestDistantVersionSelector = ({ walletState }: WalletSyncRoot) =>
  walletState.walletSyncState.version

/** Handles the updates of the cloud sync on a store. */
export function createSaveNewUpdate(walletsync: WalletSyncModules, store: WalletSyncStore) {
  return makeSaveNewUpdate({
    walletsync,
    getState: store.getState,
    latestDistantStateSelector,
    latestDistantVersionSelector,
    localStateSelector: selectLocalState,
    async saveUpdate(data, version, newLocalState) {
      if (newLocalState) writeLocalState(store, newLocalState)
      store.dispatch(walletSyncUpdate({ data, version }))
    },
  })
}

/**
 * To be called once both "wallet" and "accounts" have been read: "wallet" is written first, and a
 * crash may have kept the accounts from following.
 */
export function settleAfterStart(store: WalletSyncStore): void {
  writeLocalState(store, selectLocalState(store.getState()))
}

function writeLocalState(store: WalletSyncStore, local: WalletSyncLocalState): void {
  for (const action of listChanges(store.getState(), local)) store.dispatch(action)
}

/** Only what differs: every change of accounts and contacts is written and drawn anew. */
function listChanges(state: WalletSyncRoot, local: WalletSyncLocalState): UnknownAction[] {
  const { walletState, syncedEdits, contacts } = state
  const edits = {
    accounts: local.accounts.edits,
    accountNames: local.accountNames,
    contacts: local.contacts,
  }
  const accounts = withoutRemovedAccounts(local.accounts.accounts, edits.accounts)
  const names = Object.entries(edits.accountNames)
    .map(([id, { value }]): [string, string] => [id, value])
    .filter(([id, name]) => (walletState.accountNames[id] ?? '') !== name)
  const recents = toRecentAddresses(local.recentAddresses)
  const drawn = inPlace(drawContacts(edits.contacts), contacts?.contacts)
  const changes: [isNeeded: boolean, () => UnknownAction][] = [
    [!dequal(edits, syncedEdits), () => setSyncedEdits(edits)],
    [names.length > 0, () => bulkSetAccountNames(names)],
    [accounts !== state.accounts, () => ({ type: 'REPLACE_ACCOUNTS', payload: accounts })],
    [
      !dequal(local.accounts.nonImported, walletState.nonImportedAccountInfos),
      () => setNonImportedAccounts([...local.accounts.nonImported]),
    ],
    [!dequal(recents, walletState.recentAddresses), () => updateRecentAddresses(recents)],
    [
      contacts !== undefined && !dequal(drawn, contacts.contacts),
      () => ({ type: 'contacts/setContacts', payload: drawn }),
    ],
  ]
  return changes.flatMap(([isNeeded, makeAction]) => (isNeeded ? makeAction() : []))
}

/** The contacts and their addresses where the user saw them last. New ones follow. */
function inPlace(drawn: readonly Contact[], before: readonly Contact[] = []): Contact[] {
  return sortLike(before, drawn).map(contact => {
    const known = before.find(({ id }) => id === contact.id)
    return known ? { ...contact, addresses: sortLike(known.addresses, contact.addresses) } : contact
  })
}

function sortLike<Item extends { id: string }>(model: readonly Item[], items: readonly Item[]) {
  const places = new Map(model.map(({ id }, place) => [id, place]))
  const placeOf = ({ id }: Item) => places.get(id) ?? model.length
  return items.toSorted((a, b) => placeOf(a) - placeOf(b))
}
