import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'

declare module '#renderer/shell/store/renderer-state.ts' {
  interface RendererState {
    sendFlow: SendFlowState
  }
}

/** `params` are those of the send flow, which knows their types. */
export type SendFlowData = { params: Record<string, unknown>; onClose?: (() => void) | undefined }
export type SendFlowState = { isOpen: boolean; data: SendFlowData | null }

const initialState: SendFlowState = { isOpen: false, data: null }

export const sendFlow = createSlice({
  name: 'sendFlow',
  initialState,
  reducers: {
    openSendFlowDialog: (_, { payload }: PayloadAction<SendFlowData | undefined>) => ({
      isOpen: true,
      data: payload ?? { params: {} },
    }),
    closeSendFlowDialog: () => initialState,
  },
})
export const { openSendFlowDialog, closeSendFlowDialog } = sendFlow.actions

export function sendFlowSelector(state: RendererState): SendFlowState {
  return state.sendFlow
}
