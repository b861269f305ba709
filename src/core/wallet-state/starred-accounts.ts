import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import { safeParseAccountId } from '#core/accounts/account-id.ts'

const initialState: string[] = []

export const starredAccountIds = createSlice({
  name: 'starredAccountIds',
  initialState,
  reducers: {
    setAccountStarred: {
      prepare: (accountId: string, starred: boolean) => ({ payload: { accountId, starred } }),
      reducer(ids, { payload }: PayloadAction<{ accountId: string; starred: boolean }>) {
        const others = ids.filter(id => id !== payload.accountId)
        return payload.starred ? [...others, payload.accountId] : others
      },
    },
    initStarredFromIds: (_, { payload }: PayloadAction<string[]>) => [
      ...new Set(payload.filter(id => safeParseAccountId(id))),
    ],
  },
})

export const { setAccountStarred, initStarredFromIds } = starredAccountIds.actions

export function isStarredAccountSelector(
  state: { starredAccountIds: readonly string[] },
  { accountId }: { accountId: string },
): boolean {
  return state.starredAccountIds.includes(accountId)
}
