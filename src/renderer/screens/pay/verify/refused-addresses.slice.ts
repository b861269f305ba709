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
  /**
   * Of the accounts, and of their addresses. The texts themselves would tell too much: without a
   * password this is stored in the clear.
   */
  accountAliases: string[]
}

const initialState: RefusedAddressesState = { accountAliases: [] }

type Asked = Pick<Account, 'id' | 'freshAddress'>

/** The next address of an account is no better, and accounts on several networks may share one. */
const listAliases = ({ id, freshAddress }: Asked) => [id, freshAddress].map(getAccountAlias)

/**
 * Accounts whose address the device did not confirm when it was asked. Nobody may pass it on before
 * the device has: the one that the wallet shows may be somebody else's.
 */
export const refusedAddresses = createSlice({
  name: 'refusedAddresses',
  initialState,
  reducers: {
    markAddressRefused: ({ accountAliases }, { payload }: PayloadAction<Asked>) => ({
      accountAliases: [...new Set([...accountAliases, ...listAliases(payload)])],
    }),
    markAddressConfirmed: ({ accountAliases }, { payload }: PayloadAction<Asked>) => ({
      accountAliases: accountAliases.filter(alias => !listAliases(payload).includes(alias)),
    }),
    importRefusedAddresses: (_state, { payload }: PayloadAction<RefusedAddressesState>) => payload,
  },
})
export const { markAddressRefused, markAddressConfirmed, importRefusedAddresses } =
  refusedAddresses.actions

export const isAddressRefused = (state: RendererState, account: Asked): boolean =>
  listAliases(account).some(alias => state.refusedAddresses.accountAliases.includes(alias))

export const storedRefusedAddresses: StoredPart<Partial<RefusedAddressesState>> = {
  keyPath: 'refusedAddresses',
  select: state => state.refusedAddresses,
  restore: ({ accountAliases }) =>
    Array.isArray(accountAliases) ? importRefusedAddresses({ accountAliases }) : undefined,
}
