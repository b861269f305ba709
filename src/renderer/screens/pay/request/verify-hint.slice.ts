import { createSlice } from '@reduxjs/toolkit'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import type { StoredPart } from '#renderer/shell/store/stored-part.ts'

declare module '#renderer/shell/store/renderer-state.ts' {
  interface RendererState {
    payRequestVerifyHint: VerifyHintState
  }
}

type VerifyHintState = { hasSeenReceiveVerifyHint: boolean }

const initialState: VerifyHintState = { hasSeenReceiveVerifyHint: false }

/** Whether the user knows that a device can confirm the address of a request. */
export const payRequestVerifyHint = createSlice({
  name: 'payRequestVerifyHint',
  initialState,
  reducers: {
    markReceiveVerifyHintSeen: () => ({ hasSeenReceiveVerifyHint: true }),
    resetReceiveVerifyHint: () => initialState,
  },
})
export const { markReceiveVerifyHintSeen, resetReceiveVerifyHint } = payRequestVerifyHint.actions

export const selectHasSeenReceiveVerifyHint = (state: RendererState): boolean =>
  state.payRequestVerifyHint.hasSeenReceiveVerifyHint

export const storedVerifyHint: StoredPart<Partial<VerifyHintState>> = {
  keyPath: 'payRequestVerifyHint',
  select: state => state.payRequestVerifyHint,
  restore: ({ hasSeenReceiveVerifyHint }) =>
    hasSeenReceiveVerifyHint === true ? markReceiveVerifyHintSeen() : undefined,
}
