import {
  createAction,
  type Dispatch,
  type MiddlewareAPI,
  type UnknownAction,
} from '@reduxjs/toolkit'
import { addAccountAliases, getAccountAlias } from '#core/accounts/account-alias.ts'
import {
  type AccountComparator,
  sortAccountsWithSubAccounts,
} from '#core/accounts/account-order.ts'
import { flattenAccounts } from '#core/accounts/account-parts.ts'
import { isAddAccountsAction } from '#core/accounts/add-accounts.ts'
import type { Account, AccountUserData } from '#core/model/account.ts'
import type { RendererState } from '../renderer-state.ts'

declare module '../renderer-state.ts' {
  interface RendererState {
    /** Top-level accounts in the user's order. Token accounts stay inside their parents. */
    accounts: Account[]
  }
}

type AccountUpdate = { accountId: string; updater(account: Account): Account }

/** The stored accounts, with what the user added to them. */
export const accountsLoaded = createAction<{
  accounts: Account[]
  accountsUserData: AccountUserData[]
}>('INIT_ACCOUNTS')

/** The one way in which an account changes. */
export const updateAccountWithUpdater = createAction(
  'UPDATE_ACCOUNT',
  (accountId: string, updater: AccountUpdate['updater']) => ({ payload: { accountId, updater } }),
)

export function updateAccount({ id, ...changes }: Partial<Account> & Pick<Account, 'id'>) {
  return updateAccountWithUpdater(id, account => ({ ...account, ...changes }))
}

export const removeAccount = createAction<Pick<Account, 'id'>>('REMOVE_ACCOUNT')
export const replaceAccounts = createAction<Account[]>('REPLACE_ACCOUNTS')
export const reorderAccounts = createAction(
  'REORDER_ACCOUNTS',
  (comparator: AccountComparator) => ({
    payload: { comparator },
  }),
)

const noAccounts: Account[] = []

export const accounts = {
  reducerPath: 'accounts',
  /** Plain, because drafts of accounts cost more than the change. */
  reducer(state: Account[] = noAccounts, action: UnknownAction): Account[] {
    if (updateAccountWithUpdater.match(action)) return updateOne(state, action.payload)
    if (accountsLoaded.match(action)) return action.payload.accounts
    if (isAddAccountsAction(action)) return action.payload.allAccounts
    if (replaceAccounts.match(action)) return action.payload
    if (removeAccount.match(action)) return removeOne(state, action.payload.id)
    if (reorderAccounts.match(action)) {
      return sortAccountsWithSubAccounts(state, action.payload.comparator)
    }
    return state
  },
  middleware: keepAliases,
} as const

function updateOne(accounts: Account[], { accountId, updater }: AccountUpdate): Account[] {
  const index = accounts.findIndex(({ id }) => id === accountId)
  const account = accounts[index]
  if (!account) return accounts
  const updated = updater(account)
  return updated === account ? accounts : accounts.with(index, updated)
}

function removeOne(accounts: Account[], removedId: string): Account[] {
  const others = accounts.filter(({ id }) => id !== removedId)
  return others.length === accounts.length ? accounts : others
}

/** Routes name an account by its alias, and nothing else leads back from there. */
function keepAliases(store: MiddlewareAPI<Dispatch, RendererState>) {
  return (next: (action: unknown) => unknown) => (action: unknown) => {
    const before = store.getState().accounts
    const result = next(action)
    const { accounts, accountAliases } = store.getState()
    if (accounts === before) return result
    const newIds = flattenAccounts(accounts)
      .map(({ id }) => id)
      .filter(id => !accountAliases.accountIdByAlias[getAccountAlias(id)])
    if (newIds.length > 0) store.dispatch(addAccountAliases(newIds))
    return result
  }
}
