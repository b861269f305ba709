import { combineReducers, createAction, type UnknownAction } from '@reduxjs/toolkit'
import { listTokenAccounts } from '#core/accounts/account-parts.ts'
import type { Account, AccountUserData } from '#core/model/account.ts'
import { accountNames } from './account-names.ts'
import { starredAccountIds } from './starred-accounts.ts'
import { nonImportedAccounts, recentAddresses, walletSync } from './synced-data.ts'

const reduceParts = combineReducers({
  accountNames: accountNames.reducer,
  starredAccountIds: starredAccountIds.reducer,
  walletSyncState: walletSync.reducer,
  nonImportedAccountInfos: nonImportedAccounts.reducer,
  recentAddresses: recentAddresses.reducer,
})

export type WalletState = ReturnType<typeof reduceParts>
export type WalletStateRoot = { walletState: WalletState }

/** Names and stars are stored with their accounts; this is the rest. */
export type StoredWalletState = Pick<WalletState, 'walletSyncState'> &
  Partial<Pick<WalletState, 'nonImportedAccountInfos' | 'recentAddresses'>>

export const importWalletState = createAction<StoredWalletState>('walletState/import')

/** What the user adds to the accounts, and what installations of the wallet share. */
export const walletState = {
  reducerPath: 'walletState',
  reducer(state: WalletState | undefined, action: UnknownAction): WalletState {
    if (!importWalletState.match(action)) return reduceParts(state, action)
    const { walletSyncState, nonImportedAccountInfos, recentAddresses } = action.payload
    const current = reduceParts(state, action)
    return {
      ...current,
      walletSyncState,
      nonImportedAccountInfos: nonImportedAccountInfos ?? current.nonImportedAccountInfos,
      recentAddresses: recentAddresses ?? current.recentAddresses,
    }
  },
} as const

export const initialWalletState = reduceParts(undefined, { type: 'walletState/initial' })

export function walletStateSelector(state: WalletStateRoot): WalletState {
  return state.walletState
}

export function exportWalletState(state: WalletState): StoredWalletState {
  const { walletSyncState, nonImportedAccountInfos, recentAddresses } = state
  return { walletSyncState, nonImportedAccountInfos, recentAddresses }
}

export function exportAccountUserData(
  state: WalletState,
  { account }: { account: Account },
): AccountUserData {
  const ids = [account, ...listTokenAccounts(account)].map(({ id }) => id)
  return {
    id: account.id,
    name: state.accountNames[account.id] ?? '',
    starredIds: ids.filter(id => state.starredAccountIds.includes(id)),
  }
}
