import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import type { Subscription } from 'rxjs'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'

declare module '#renderer/shell/store/renderer-state.ts' {
  interface RendererState {
    shieldedSyncSubscriptions: ShieldedSync[]
  }
}

/** A running sync of an account's private balance, so that it can be stopped from anywhere. */
export type ShieldedSync = { accountId: string; subscription: Subscription }

export const shieldedSyncSubscriptions = createSlice({
  name: 'shieldedSyncSubscriptions',
  initialState: [] as ShieldedSync[],
  reducers: {
    upsertShieldedSubscription: (state, { payload }: PayloadAction<ShieldedSync>) => {
      const index = state.findIndex(({ accountId }) => accountId === payload.accountId)
      if (index < 0) state.push(payload)
      else state[index] = payload
    },
    removeShieldedSubscription: (state, { payload: removedId }: PayloadAction<string>) => {
      const index = state.findIndex(({ accountId }) => accountId === removedId)
      if (index >= 0) state.splice(index, 1)
    },
  },
})
export const { upsertShieldedSubscription, removeShieldedSubscription } =
  shieldedSyncSubscriptions.actions

export function shieldedSyncSubscriptionsSelector(state: RendererState): ShieldedSync[] {
  return state.shieldedSyncSubscriptions
}
