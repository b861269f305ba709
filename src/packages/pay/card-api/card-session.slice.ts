import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import type { CardTokens } from './card-protocol.ts'

export type CardSession = {
  tokens: CardTokens | null
  /** Counts the sign-ins and sign-outs: an answer to an earlier one may be about somebody else. */
  generation: number
}
export type CardSessionRoot = { cardSession: CardSession }

/** Who is signed in to the issuer of the card. */
export const cardSession = createSlice({
  name: 'cardSession',
  initialState: { tokens: null, generation: 0 } as CardSession,
  reducers: {
    openCardSession: ({ generation }, { payload }: PayloadAction<CardTokens>) => ({
      tokens: payload,
      generation: generation + 1,
    }),
    /** New tokens for the same user. */
    renewCardSession: ({ generation }, { payload }: PayloadAction<CardTokens>) => ({
      tokens: payload,
      generation,
    }),
    /** "lost" when the issuer has ended it, not the user. */
    endCardSession: ({ generation }, _reason: PayloadAction<'lost' | undefined>) => ({
      tokens: null,
      generation: generation + 1,
    }),
  },
})
export const { openCardSession, renewCardSession, endCardSession } = cardSession.actions

export const selectCardSession = (state: CardSessionRoot): CardSession => state.cardSession
