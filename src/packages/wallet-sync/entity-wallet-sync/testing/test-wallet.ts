import { combineReducers, configureStore, type UnknownAction } from '@reduxjs/toolkit'
import { of } from 'rxjs'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { isAddAccountsAction } from '#core/accounts/add-accounts.ts'
import type { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import type { Account } from '#core/model/account.ts'
import { initFromUserData } from '#core/wallet-state/account-names.ts'
import {
  exportWalletState,
  importWalletState,
  walletState,
} from '#core/wallet-state/wallet-state.ts'
import { type Contact, drawContacts } from '../contacts/contact-entries.ts'
import { createWalletSyncModules } from '../modules/wallet-sync-modules.ts'
import { syncedEdits } from '../store/synced-edits.slice.ts'

/** As the store above has them, as far as the wallet sync goes. */
function accounts(state: readonly Account[] = [], action: UnknownAction): readonly Account[] {
  if (isAddAccountsAction(action)) return action.payload.allAccounts
  if (action.type === 'REPLACE_ACCOUNTS') return action.payload as Account[]
  if (action.type !== 'REMOVE_ACCOUNT') return state
  return state.filter(({ id }) => id !== (action.payload as Account).id)
}

type ContactsState = { contacts: readonly Contact[] }

function contacts(
  state: ContactsState = { contacts: drawContacts({}) },
  { type, payload }: UnknownAction,
): ContactsState {
  return String(type).startsWith('contacts/') ? { contacts: payload as Contact[] } : state
}

export function createTestStore() {
  return configureStore({
    reducer: combineReducers({
      walletState: walletState.reducer,
      syncedEdits: syncedEdits.reducer,
      accounts,
      contacts,
    }),
    middleware: defaults =>
      defaults({ immutableCheck: false, serializableCheck: false }).concat(syncedEdits.middleware),
  })
}
export type TestStore = ReturnType<typeof createTestStore>

/** What the chains tell: every account is there. */
export const testModules = () =>
  createWalletSyncModules(
    {
      getAccountBridge: (async () => ({
        sync: () => of((account: Account) => ({ ...account, used: true })),
      })) as unknown as typeof getAccountBridge,
      bridgeCache: { hydrateCurrency: async () => {}, prepareCurrency: async () => {} },
      blacklistedTokenIds: [],
    },
    (_, error) => {
      throw error
    },
  )

export const addAccount = (store: TestStore, address: string) =>
  store.dispatch({
    type: 'ADD_ACCOUNTS',
    payload: {
      allAccounts: [...store.getState().accounts, makeTestAccount(address)],
      editedNames: {},
    },
  })

/** The two keys of the database, "wallet" being written first. */
export const writeWallet = (store: TestStore) => {
  const { walletState, syncedEdits, contacts } = store.getState()
  return { ...exportWalletState(walletState), edits: syncedEdits, contacts: contacts.contacts }
}
export const writeAccounts = (store: TestStore) => {
  const { accounts, walletState } = store.getState()
  return accounts.map(account => ({ account, name: walletState.accountNames[account.id] ?? '' }))
}

export function readStored(
  wallet: ReturnType<typeof writeWallet>,
  stored: ReturnType<typeof writeAccounts>,
): TestStore {
  const store = createTestStore()
  store.dispatch(importWalletState(wallet))
  store.dispatch({ type: 'contacts/setContacts', payload: wallet.contacts })
  store.dispatch({ type: 'REPLACE_ACCOUNTS', payload: stored.map(({ account }) => account) })
  store.dispatch(initFromUserData(stored.map(({ account, name }) => ({ id: account.id, name }))))
  return store
}
