import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import { RestovaSubscriptionState } from './restova-backup.ts'

declare module '#renderer/shell/store/renderer-state.ts' {
  interface RendererState {
    restovaState: { restovaIdState: Record<string, RestovaEntry> }
  }
}

/** What is known of the user's backup at one backup service. */
export type RestovaEntry = { subscriptionState: RestovaSubscriptionState; displayBanner: boolean }

const unknown: RestovaEntry = {
  subscriptionState: RestovaSubscriptionState.NO_SUBSCRIPTION,
  displayBanner: true,
}

type Change<Field extends keyof RestovaEntry> = PayloadAction<
  { restovaId: string } & Pick<RestovaEntry, Field>
>

export const restovaState = createSlice({
  name: 'restovaState',
  initialState: { restovaIdState: {} } as RendererState['restovaState'],
  reducers: {
    setRestovaState: change<'subscriptionState'>,
    setDisplayBanner: change<'displayBanner'>,
  },
})
export const { setRestovaState, setDisplayBanner } = restovaState.actions

function change<Field extends keyof RestovaEntry>(
  { restovaIdState }: RendererState['restovaState'],
  { payload: { restovaId, ...changed } }: Change<Field>,
) {
  restovaIdState[restovaId] = { ...unknown, ...restovaIdState[restovaId], ...changed }
}

export function restovaStateByIdSelector(restovaId: string) {
  return ({ restovaState }: RendererState): RestovaEntry =>
    restovaState.restovaIdState[restovaId] ?? unknown
}
