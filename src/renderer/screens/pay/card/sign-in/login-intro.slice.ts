import { createSlice } from '@reduxjs/toolkit'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import type { StoredPart } from '#renderer/shell/store/stored-part.ts'

declare module '#renderer/shell/store/renderer-state.ts' {
  interface RendererState {
    payCardLoginIntro: LoginIntroState
  }
}

type LoginIntroState = { hasSeenLoginIntro: boolean }

export const payCardLoginIntro = createSlice({
  name: 'payCardLoginIntro',
  initialState: { hasSeenLoginIntro: false } as LoginIntroState,
  reducers: {
    markPayCardLoginIntroSeen: () => ({ hasSeenLoginIntro: true }),
    resetPayCardLoginIntro: () => ({ hasSeenLoginIntro: false }),
  },
})
export const { markPayCardLoginIntroSeen, resetPayCardLoginIntro } = payCardLoginIntro.actions

export const selectHasSeenPayCardLoginIntro = (state: RendererState): boolean =>
  state.payCardLoginIntro.hasSeenLoginIntro

export const storedLoginIntro: StoredPart<Partial<LoginIntroState>> = {
  keyPath: 'payCardLoginIntro',
  select: state => state.payCardLoginIntro,
  restore: ({ hasSeenLoginIntro }) =>
    hasSeenLoginIntro === true ? markPayCardLoginIntroSeen() : undefined,
}
