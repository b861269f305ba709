import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import { getAccountAlias } from '#core/accounts/account-alias.ts'
import type { Account } from '#core/model/account.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import type { AppThunk, RendererState } from '#renderer/shell/store/renderer-state.ts'
import type { StoredPart } from '#renderer/shell/store/stored-part.ts'
import {
  addChosenAccounts,
  DEFAULT_DISCOVER_STATE,
  type DiscoverState,
  isChosenAccount,
} from '#wallet-api/manifests/discover-state.ts'

declare module '#renderer/shell/store/renderer-state.ts' {
  interface RendererState {
    discover: DiscoverState
  }
}

/** What the wallet remembers of embedded apps. */
export const discover = createSlice({
  name: 'discover',
  initialState: DEFAULT_DISCOVER_STATE,
  reducers: {
    setDiscoverState: (_, { payload }: PayloadAction<DiscoverState>) => payload,
  },
})
export const { setDiscoverState } = discover.actions

export const storedDiscover: StoredPart<Partial<DiscoverState>> = {
  keyPath: 'discover',
  select: discoverSelector,
  // An older version may have stored less.
  restore: stored => setDiscoverState({ ...DEFAULT_DISCOVER_STATE, ...stored }),
}

export function discoverSelector(state: RendererState): DiscoverState {
  return state.discover
}

export function updateDiscoverState(update: (state: DiscoverState) => DiscoverState): AppThunk {
  return (dispatch, getState) => void dispatch(setDiscoverState(update(getState().discover)))
}

export function rememberChosenAccounts(appId: string, accounts: readonly Account[]): AppThunk {
  const ids = accounts.map(({ id }) => getAccountAlias(id))
  return updateDiscoverState(state => addChosenAccounts(state, appId, ids))
}

/** The accounts that an app may use. */
export function listChosenAccounts(state: RendererState, appId: string): Account[] {
  return accountsSelector(state).filter(account => isChosenAccount(state.discover, appId, account))
}
