import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import { safeParseAccountId } from '#core/accounts/account-id.ts'
import { getDefaultAccountName, normalizeAccountName } from '#core/accounts/account-name.ts'
import { isAddAccountsAction } from '#core/accounts/add-accounts.ts'
import type { AccountLike, AccountUserData } from '#core/model/account.ts'

/** By account id, only the names that the user chose. */
export type AccountNames = Record<string, string>

const initialState: AccountNames = {}

export const accountNames = createSlice({
  name: 'accountNames',
  initialState,
  reducers: {
    setAccountName: {
      prepare: (accountId: string, name: string) => ({ payload: { accountId, name } }),
      reducer(names, { payload }: PayloadAction<{ accountId: string; name: string }>) {
        setName(names, payload.accountId, payload.name)
      },
    },
    bulkSetAccountNames(names, { payload }: PayloadAction<[accountId: string, name: string][]>) {
      for (const [accountId, name] of payload) setName(names, accountId, name)
    },
    initFromUserData(_, { payload }: PayloadAction<Pick<AccountUserData, 'id' | 'name'>[]>) {
      const names: AccountNames = {}
      for (const { id, name } of payload) if (safeParseAccountId(id)) setName(names, id, name)
      return names
    },
  },
  extraReducers: builder =>
    builder.addMatcher(isAddAccountsAction, (names, { payload }) => {
      for (const [id, name] of Object.entries(payload.editedNames)) setName(names, id, name)
    }),
})

export const { setAccountName, bulkSetAccountNames, initFromUserData } = accountNames.actions

export function selectAccountName(names: AccountNames, account: AccountLike): string {
  return normalizeAccountName(names[account.id] || getDefaultAccountName(account))
}

function setName(names: AccountNames, accountId: string, name: string): void {
  if (name) names[accountId] = name
  else delete names[accountId]
}
