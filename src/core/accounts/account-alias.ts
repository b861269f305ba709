import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import { v5 as uuidV5 } from 'uuid'

const NAMESPACE = '5b2f0c1e-7d0a-4c0e-9c55-3f6a1d8e42b7'

const aliases = new Map<string, string>()

/** Stands for the account in routes: an account id is long and shows addresses. */
export function getAccountAlias(accountId: string): string {
  const known = aliases.get(accountId)
  if (known) return known
  const alias = uuidV5(accountId, NAMESPACE)
  aliases.set(accountId, alias)
  return alias
}

type AccountAliasesState = { accountIdByAlias: Record<string, string> }

const initialState: AccountAliasesState = { accountIdByAlias: {} }

export const accountAliases = createSlice({
  name: 'accountAliases',
  initialState,
  reducers: {
    /** Whoever changes the list of accounts tells it here. */
    addAccountAliases(state, { payload: accountIds }: PayloadAction<string[]>) {
      for (const id of accountIds) state.accountIdByAlias[getAccountAlias(id)] = id
    },
  },
})

export const { addAccountAliases } = accountAliases.actions
