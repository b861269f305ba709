import { createAction, createReducer } from '@reduxjs/toolkit'
import type { Trustchain } from '../trustchain.ts'
import {
  createMemberCredentials,
  type MemberCredentials,
  memberCredentialsSchema,
} from './member-credentials.ts'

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

/** Whoever leaves comes back as another member. */
export const resetTrustchainStore = createAction(named('RESET'), () => ({
  payload: { memberCredentials: createMemberCredentials() },
}))

/** Without usable credentials the stored key ring is of no use either. */
export const importTrustchainStoreState = createAction(
  named('IMPORT_STATE'),
  (stored: TrustchainStore | undefined) => ({
    payload: {
      trustchain: memberCredentialsSchema.safeParse(stored?.memberCredentials).success
        ? (stored as TrustchainStore)
        : { trustchain: null, memberCredentials: createMemberCredentials() },
    },
  }),
)

export const trustchainStore = {
  reducerPath: 'trustchain',
  reducer: createReducer(trustchainInitialState, builder =>
    builder
      .addCase(importTrustchainStoreState, (_, { payload }) => payload.trustchain)
      .addCase(resetTrustchainStore, (_, { payload }) => ({ trustchain: null, ...payload }))
      .addCase(setTrustchain, (state, { payload }) => ({ ...state, ...payload }))
      .addCase(setMemberCredentials, (state, { payload }) => ({ ...state, ...payload })),
  ),
} as const

export const trustchainStoreSelector = (state: TrustchainRoot) => state.trustchain
export const trustchainSelector = (state: TrustchainRoot) => state.trustchain.trustchain
export const memberCredentialsSelector = (state: TrustchainRoot) =>
  state.trustchain.memberCredentials
