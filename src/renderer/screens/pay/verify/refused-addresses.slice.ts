import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import { getAccountAlias } from '#core/accounts/account-alias.ts'
import type { Account } from '#core/model/account.ts'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import type { StoredPart } from '#renderer/shell/store/stored-part.ts'

declare module '#renderer/shell/store/renderer-state.ts' {
  interface RendererState {
    refusedAddresses: RefusedAddressesState
  }
}

type RefusedAddressesState = {
  /** Their ids would tell addresses, and without a password this is stored in the clear. */
  accountAliases: string[]
}

const initialState: RefusedAddressesState = { accountAliases: [] }

/**
 * Accounts whose address the device did not confirm when it was asked. Nobody may pass it on before
 * the device has: the one that the wallet shows may be somebody else's.
 */
export const refusedAddresses = createSlice({
  name: 'refusedAddresses',
  initialState,
  reducers: {
    /** Of the account with this id. */
    markAddressRefused: ({ accountAliases }, { payload: id }: PayloadAction<string>) => ({
      accountAliases: [...new Set([...accountAliases, getAccountAlias(id)])],
    }),
    markAddressConfirmed: ({ accountAliases }, { payload: id }: PayloadAction<string>) => ({
      accountAliases: accountAliases.filter(alias => alias !== getAccountAlias(id)),
    }),
    importRefusedAddresses: (_state, { payload }: PayloadAction<RefusedAddressesState>) => payload,
  },
})
export const { markAddressRefused, markAddressConfirmed, importRefusedAddresses } =
  refusedAddresses.actions

export const isAddressRefused = (state: RendererState, { id }: Account): boolean =>
  state.refusedAddresses.accountAliases.includes(getAccountAlias(id))

export const storedRefusedAddresses: StoredPart<Partial<RefusedAddressesState>> = {
  keyPath: 'refusedAddresses',
  select: state => state.refusedAddresses,
  restore: ({ accountAliases }) =>
    Array.isArray(accountAliases) ? importRefusedAddresses({ accountAliases }) : undefined,
}
