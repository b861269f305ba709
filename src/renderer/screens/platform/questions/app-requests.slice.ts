import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import type { KfbInfoDialogPayload } from '#design/host/host-types.ts'
import type { Asker } from '#design/norva/surfaces/dialog/asker.tsx'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import type { KovaAppModalRequest } from '#wallet-api/custom/app-modal-handlers.ts'

declare module '#renderer/shell/store/renderer-state.ts' {
  interface RendererState {
    actionDialog: ActionDialog | null
    actionMenuDialog: ActionMenuDialog | null
    kovaAppModal: KovaAppModalRequest | null
    kfbInfoDialog: InfoDialogOfApp | null
  }
}

// What an embedded app asks the wallet to show. Null while it asks for nothing.

type OfApp = { asker?: Asker | undefined }

export type InfoDialogOfApp = KfbInfoDialogPayload & OfApp

export type ActionDialog = OfApp & {
  title: string
  description: string
  ctaLabel: string
  icon?: 'info' | 'warning' | 'success' | 'withdraw' | undefined
}

export type ActionMenuOption = { id: string; label: string; icon: 'deposit' | 'withdraw' }
export type ActionMenuDialog = OfApp & { options: ActionMenuOption[] }

export const actionDialog = createSlice({
  name: 'actionDialog',
  initialState: null as ActionDialog | null,
  reducers: {
    setActionDialog: (_, { payload }: PayloadAction<ActionDialog | null>) => payload,
  },
})
export const { setActionDialog } = actionDialog.actions

export const actionMenuDialog = createSlice({
  name: 'actionMenuDialog',
  initialState: null as ActionMenuDialog | null,
  reducers: {
    setActionMenuDialog: (_, { payload }: PayloadAction<ActionMenuDialog | null>) => payload,
  },
})
export const { setActionMenuDialog } = actionMenuDialog.actions

export const kovaAppModal = createSlice({
  name: 'kovaAppModal',
  initialState: null as KovaAppModalRequest | null,
  reducers: {
    setKovaAppModal: (_, { payload }: PayloadAction<KovaAppModalRequest | null>) => payload,
  },
})
export const { setKovaAppModal } = kovaAppModal.actions

export const kfbInfoDialog = createSlice({
  name: 'kfbInfoDialog',
  initialState: null as InfoDialogOfApp | null,
  reducers: {
    setKfbInfoDialog: (_, { payload }: PayloadAction<InfoDialogOfApp>) => payload,
    clearKfbInfoDialog: () => null,
  },
})
export const { setKfbInfoDialog, clearKfbInfoDialog } = kfbInfoDialog.actions

export function actionDialogSelector(state: RendererState): ActionDialog | null {
  return state.actionDialog
}

export function actionMenuDialogSelector(state: RendererState): ActionMenuDialog | null {
  return state.actionMenuDialog
}

export function kovaAppModalSelector(state: RendererState): KovaAppModalRequest | null {
  return state.kovaAppModal
}

export function kfbInfoDialogSelector(state: RendererState): InfoDialogOfApp | null {
  return state.kfbInfoDialog
}

export function isKfbInfoDialogOpenSelector(state: RendererState): boolean {
  return state.kfbInfoDialog !== null
}
