import { createSlice } from '@reduxjs/toolkit'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import type { StoredPart } from '#renderer/shell/store/stored-part.ts'

declare module '#renderer/shell/store/renderer-state.ts' {
  interface RendererState {
    payCardFeatureTour: FeatureTourState
  }
}

type FeatureTourState = { hasSeenFeatureTour: boolean }

const initialState: FeatureTourState = { hasSeenFeatureTour: false }

export const payCardFeatureTour = createSlice({
  name: 'payCardFeatureTour',
  initialState,
  reducers: {
    markPayCardFeatureTourSeen: () => ({ hasSeenFeatureTour: true }),
    resetPayCardFeatureTour: () => initialState,
  },
})
export const { markPayCardFeatureTourSeen, resetPayCardFeatureTour } = payCardFeatureTour.actions

export const selectHasSeenPayCardFeatureTour = (state: RendererState): boolean =>
  state.payCardFeatureTour.hasSeenFeatureTour

export const storedFeatureTour: StoredPart<Partial<FeatureTourState>> = {
  keyPath: 'payCardFeatureTour',
  select: state => state.payCardFeatureTour,
  restore: ({ hasSeenFeatureTour }) =>
    hasSeenFeatureTour === true ? markPayCardFeatureTourSeen() : undefined,
}
