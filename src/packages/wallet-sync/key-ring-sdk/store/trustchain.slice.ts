import { createAction, createReducer } from '@reduxjs/toolkit'
import type { Trustchain } from '../trustchain.ts'
import type { MemberCredentials } from './member-credentials-schema.ts'

export type TrustchainStore = {
  trustchain: Trustchain | null
  memberCredentials: MemberCredentials | null
}
export type TrustchainRoot = { trustchain: TrustchainStore }

export const trustchainStoreActionTypePrefix = 'TRUSTCHAIN_STORE_'
export const trustchainInitialState: TrustchainStore = { trustchain: null, memberCredentials: null }

const named = <Name extends string>(name: Name) =>
  `${trustchainStoreActionTypePrefix}${name}` as const

export const setTrustchain = createAction(named('SET_TRUSTCHAIN'), (trustchain: Trustchain) => ({
  payload: { trustchain },
}))

export const setMemberCredentials = createAction(
  named('SET_MEMBER_CREDENTIALS'),
  (memberCredentials: MemberCredentials) => ({ payload: { memberCredentials } }),
)

// `new-member.ts` makes these two where new credentials may be needed.
export const restoreTrustchainStore = createAction(
  named('IMPORT_STATE'),
  (trustchain: TrustchainStore) => ({ payload: { trustchain } }),
)
export const beginAsNewMember = createAction(
  named('RESET'),
  (memberCredentials: MemberCredentials) => ({ payload: { memberCredentials } }),
)

export const trustchainStore = {
  reducerPath: 'trustchain',
  reducer: createReducer(trustchainInitialState, builder =>
    builder
      .addCase(restoreTrustchainStore, (_, { payload }) => payload.trustchain)
      .addCase(beginAsNewMember, (_, { payload }) => ({ trustchain: null, ...payload }))
      .addCase(setTrustchain, (state, { payload }) => ({ ...state, ...payload }))
      .addCase(setMemberCredentials, (state, { payload }) => ({ ...state, ...payload })),
  ),
} as const

export const trustchainStoreSelector = (state: TrustchainRoot) => state.trustchain
export const trustchainSelector = (state: TrustchainRoot) => state.trustchain.trustchain
export const memberCredentialsSelector = (state: TrustchainRoot) =>
  state.trustchain.memberCredentials
