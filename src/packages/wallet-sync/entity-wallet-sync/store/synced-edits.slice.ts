import {
  createAction,
  createReducer,
  type Dispatch,
  isAction,
  type MiddlewareAPI,
} from '@reduxjs/toolkit'
import { isAddAccountsAction } from '#core/accounts/add-accounts.ts'
import type { Account } from '#core/model/account.ts'
import { type AccountNames, setAccountName } from '#core/wallet-state/account-names.ts'
import { importWalletState, type WalletStateRoot } from '#core/wallet-state/wallet-state.ts'
import {
  type Contact,
  type ContactEntry,
  isSameContactEntry,
  listContactEntries,
} from '../contacts/contact-entries.ts'
import { type Edit, type Edits, enterEdits } from '../edits.ts'
import { type SyncedAccount, toSyncedAccount } from '../modules/accounts-module.ts'

/** When the user last changed what installations share. It is stored with the key "wallet". */
export type SyncedEdits = {
  accounts: Edits<SyncedAccount>
  accountNames: Edits<string>
  contacts: Edits<ContactEntry>
}

/** What the wallet sync reads of the store. */
export type WalletSyncRoot = WalletStateRoot & {
  accounts: readonly Account[]
  syncedEdits: SyncedEdits
  contacts?: { contacts: readonly Contact[] }
}

const noEdits: SyncedEdits = { accounts: {}, accountNames: {}, contacts: {} }

export const setSyncedEdits = createAction<SyncedEdits>('syncedEdits/set')

export const syncedEdits = {
  reducerPath: 'syncedEdits',
  reducer: createReducer(noEdits, builder =>
    builder
      .addCase(setSyncedEdits, (_, { payload }) => payload)
      .addCase(importWalletState, (edits, { payload }) => {
        const stored = payload as { edits?: SyncedEdits }
        return stored.edits ? { ...noEdits, ...stored.edits } : edits
      }),
  ),
  middleware: stampEdits,
} as const

export const syncedEditsSelector = (state: Pick<WalletSyncRoot, 'syncedEdits'>) => state.syncedEdits

/**
 * Gives what the user does its time. Other changes are no edits: what a start, a sync or a repair
 * leaves out was not removed by anybody.
 */
function stampEdits({ getState, dispatch }: MiddlewareAPI<Dispatch, WalletSyncRoot>) {
  return (next: (action: unknown) => unknown) => (action: unknown) => {
    if (!isAction(action) || !isEditByUser(action)) return next(action)
    const before = getState()
    const result = next(action)
    const after = getState()
    const { accounts, accountNames, contacts } = after.syncedEdits
    const edits: SyncedEdits = {
      accounts: enter(accounts, diffAccounts(before.accounts, after.accounts)),
      accountNames: enter(
        accountNames,
        diffNames(before.walletState.accountNames, after.walletState.accountNames),
      ),
      contacts: enter(contacts, diffContacts(before.contacts?.contacts, after.contacts?.contacts)),
    }
    dispatch(setSyncedEdits(edits))
    return result
  }
}

// The slices of accounts and contacts stand above this one, so that only their types are known.
function isEditByUser(action: { type: string }): boolean {
  const { type } = action
  if (type.startsWith('contacts/')) return type !== 'contacts/setContacts'
  return isAddAccountsAction(action) || type === setAccountName.type || type === 'REMOVE_ACCOUNT'
}

type Entered<Value> = Record<string, Omit<Edit<Value>, 'at'>>

function enter<Value>(edits: Edits<Value>, entered: Entered<Value>): Edits<Value> {
  return Object.keys(entered).length > 0 ? enterEdits(edits, entered) : edits
}

function diffAccounts(
  before: readonly Account[],
  after: readonly Account[],
): Entered<SyncedAccount> {
  const [idsBefore, idsAfter] = [before, after].map(list => new Set(list.map(({ id }) => id)))
  const added = after.filter(({ id }) => !idsBefore?.has(id))
  const removed = before.filter(({ id }) => !idsAfter?.has(id))
  return Object.fromEntries([
    ...added.map(account => [account.id, { value: toSyncedAccount(account) }]),
    ...removed.map(account => [account.id, { value: toSyncedAccount(account), removed: true }]),
  ])
}

function diffNames(before: AccountNames, after: AccountNames): Entered<string> {
  const ids = Object.keys({ ...before, ...after }).filter(id => before[id] !== after[id])
  return Object.fromEntries(ids.map(id => [id, { value: after[id] ?? '' }]))
}

function diffContacts(
  before: readonly Contact[] = [],
  after: readonly Contact[] = [],
): Entered<ContactEntry> {
  if (before === after) return {}
  const [entriesBefore, entriesAfter] = [listContactEntries(before), listContactEntries(after)]
  const changes: Entered<ContactEntry> = {}
  for (const [key, value] of Object.entries(entriesAfter)) {
    if (!isSameContactEntry(value, entriesBefore[key])) changes[key] = { value }
  }
  for (const [key, value] of Object.entries(entriesBefore)) {
    if (!entriesAfter[key]) changes[key] = { value, removed: true }
  }
  return changes
}
