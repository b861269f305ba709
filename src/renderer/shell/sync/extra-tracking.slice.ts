import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import { countervaluePairId, wipe } from '#core/countervalues/countervalues.ts'
import type { TrackedPair } from '#core/countervalues/tracked-pairs.ts'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'

declare module '#renderer/shell/store/renderer-state.ts' {
  interface RendererState {
    countervaluesExtraTracking: { extraTrackingPairs: TrackedPair[] }
  }
}

const initialState = { extraTrackingPairs: [] as TrackedPair[] }

/** Pairs whose rates screens need besides those of the user's accounts. */
export const countervaluesExtraTracking = createSlice({
  name: 'countervaluesExtraTracking',
  initialState,
  reducers: {
    addExtraTrackingPairs: (state, { payload: added }: PayloadAction<TrackedPair[]>) => {
      const pairs = new Map(state.extraTrackingPairs.map(pair => [countervaluePairId(pair), pair]))
      for (const pair of added) {
        const id = countervaluePairId(pair)
        if (!pairs.has(id)) pairs.set(id, pair)
      }
      return pairs.size === state.extraTrackingPairs.length
        ? state
        : { extraTrackingPairs: [...pairs.values()] }
    },
  },
  extraReducers: builder => builder.addCase(wipe, () => initialState),
})
export const { addExtraTrackingPairs } = countervaluesExtraTracking.actions

export function extraTrackingPairsSelector(state: RendererState): TrackedPair[] {
  return state.countervaluesExtraTracking.extraTrackingPairs
}
