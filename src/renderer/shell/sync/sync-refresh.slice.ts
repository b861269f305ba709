import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'

declare module '#renderer/shell/store/renderer-state.ts' {
  interface RendererState {
    syncRefresh: {
      /** In milliseconds since the epoch; 0 for never. */
      lastUserSyncClickTimestamp: number
      /** Since the start of the application. */
      hasCompletedInitialSync: boolean
    }
  }
}

export const syncRefresh = createSlice({
  name: 'syncRefresh',
  initialState: { lastUserSyncClickTimestamp: 0, hasCompletedInitialSync: false },
  reducers: {
    setLastUserSyncClickTimestamp: (state, { payload }: PayloadAction<number>) => {
      state.lastUserSyncClickTimestamp = payload
    },
    setHasCompletedInitialSync: (state, { payload }: PayloadAction<boolean>) => {
      state.hasCompletedInitialSync = payload
    },
  },
})
export const { setLastUserSyncClickTimestamp, setHasCompletedInitialSync } = syncRefresh.actions

export function lastUserSyncClickTimestampSelector({ syncRefresh }: RendererState): number {
  return syncRefresh.lastUserSyncClickTimestamp
}

export function hasCompletedInitialSyncSelector({ syncRefresh }: RendererState): boolean {
  return syncRefresh.hasCompletedInitialSync
}
