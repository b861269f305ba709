import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import type { RendererState } from './renderer-state.ts'

declare module './renderer-state.ts' {
  interface RendererState {
    dialogs: Partial<Record<DialogId, boolean>>
    dialogsWithData: DialogsWithData
  }
}

export type DialogId =
  | 'ACCOUNT_PUBLIC_KEY_UNAVAILABLE'
  | 'BUY_DEVICE'
  | 'FINISH_POST_ONBOARDING'
  | 'GENERIC_AWARENESS_MODAL'
  | 'PRODUCT_TOUR'

export const dialogs = createSlice({
  name: 'dialogs',
  initialState: {} as RendererState['dialogs'],
  reducers: {
    openDialog: (state, { payload: id }: PayloadAction<DialogId>) => {
      state[id] = true
    },
    closeDialog: (state, { payload: id }: PayloadAction<DialogId>) => {
      state[id] = false
    },
  },
})
export const { openDialog, closeDialog } = dialogs.actions

export function isDialogOpen({ dialogs }: RendererState, id: DialogId): boolean {
  return dialogs[id] ?? false
}

export function isAnyDialogOpen({ dialogs }: RendererState): boolean {
  return Object.values(dialogs).includes(true)
}

/** What each of these dialogs is opened with. */
type DialogData = {
  SWAP_TRANSACTION_STATUS: {
    swapId: string
    provider?: string
    origin?: 'perps'
    /** Opened in place of the dialog when the swap is settled at once. */
    redirectUrl?: string
  }
  CURRENCY_REGION_RESTRICTED: { currencyName: string }
}
type DialogWithDataId = keyof DialogData
type DialogsWithData = {
  [Id in DialogWithDataId]: { isOpen: boolean; data: DialogData[Id] | null }
}
type Opening = { [Id in DialogWithDataId]: { id: Id; data: DialogData[Id] } }[DialogWithDataId]

const closed = { isOpen: false, data: null }

export const dialogsWithData = createSlice({
  name: 'dialogsWithData',
  initialState: {
    SWAP_TRANSACTION_STATUS: closed,
    CURRENCY_REGION_RESTRICTED: closed,
  } as DialogsWithData,
  reducers: {
    openDialogWithData: (state, { payload: { id, data } }: PayloadAction<Opening>) => ({
      ...state,
      [id]: { isOpen: true, data },
    }),
    closeDialogWithData: (state, { payload: id }: PayloadAction<DialogWithDataId>) => {
      state[id] = closed
    },
  },
})
export const { openDialogWithData, closeDialogWithData } = dialogsWithData.actions

export function isDialogWithDataOpen(
  { dialogsWithData }: RendererState,
  id: DialogWithDataId,
): boolean {
  return dialogsWithData[id].isOpen
}

export function dialogWithDataSelector<Id extends DialogWithDataId>(
  { dialogsWithData }: RendererState,
  id: Id,
): DialogData[Id] | null {
  return dialogsWithData[id].data
}
