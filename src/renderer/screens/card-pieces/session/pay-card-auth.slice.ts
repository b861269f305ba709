import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import { getEnv } from '#core/env/env.ts'
import type { cardApi } from '#packages/pay/card-api/card-api.slice.ts'
import { type CardTokens, cardTokensSchema } from '#packages/pay/card-api/card-protocol.ts'
import {
  type CardSessionRoot,
  endCardSession,
  openCardSession,
  selectCardSession,
} from '#packages/pay/card-api/card-session.slice.ts'
import { isSampleSession } from '#packages/pay/card-api/samples/sample-session.ts'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import type { StoredPart } from '#renderer/shell/store/stored-part.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

declare module '#renderer/shell/store/renderer-state.ts' {
  interface RendererState extends CardSessionRoot {
    cardApi: ReturnType<typeof cardApi.reducer>
    payCardAuth: PayCardAuth
  }
}

/** "existing" is for who says that they have a card already. */
export type CardLoginType = 'new' | 'existing'

type PayCardAuth = {
  /** A sign-in that the user has begun. */
  pendingLoginType: CardLoginType | null
  status: 'unknown' | 'signedIn' | 'signedOut' | 'lost'
  /** The issuer is asked whether the sign-in holds. */
  isSessionResolving: boolean
}

export const payCardAuth = createSlice({
  name: 'payCardAuth',
  initialState: {
    pendingLoginType: null,
    status: 'unknown',
    isSessionResolving: false,
  } as PayCardAuth,
  reducers: {
    setPendingLoginType: (state, { payload }: PayloadAction<CardLoginType | null>) => {
      state.pendingLoginType = payload
    },
    setSessionResolving: (state, { payload }: PayloadAction<boolean>) => {
      state.isSessionResolving = payload
    },
  },
  // Whoever ends the session signs the screens out with it.
  extraReducers: build =>
    build
      .addCase(openCardSession, state => {
        state.status = 'signedIn'
      })
      .addCase(endCardSession, (state, { payload }) => {
        state.status = payload ?? 'signedOut'
      }),
})
export const { setPendingLoginType, setSessionResolving } = payCardAuth.actions

export const selectPayCardAuth = (state: RendererState): PayCardAuth => state.payCardAuth
export const selectIsPayCardSignedIn = (state: RendererState): boolean =>
  state.payCardAuth.status === 'signedIn'
export const useIsPayCardSignedIn = () => useAppSelector(selectIsPayCardSignedIn)

/** Reaches the disk only where a password encrypts it. */
export const storedCardSession: StoredPart<CardTokens> = {
  keyPath: 'cardSession',
  select: state => selectCardSession(state).tokens,
  restore: stored => {
    const { data } = cardTokensSchema.safeParse(stored)
    // What a developer has made up must not reach the issuer.
    if (!data || (isSampleSession(data) && getEnv('ENABLE_REQUEST_MOCKING') !== 'true')) return
    return openCardSession(data)
  },
}
