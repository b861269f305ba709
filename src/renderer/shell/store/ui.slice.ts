import { createAction, createReducer } from '@reduxjs/toolkit'
import type { RendererState } from './renderer-state.ts'

declare module './renderer-state.ts' {
  interface RendererState {
    UI: UIState
  }
}

type AppManifest = { id: string; name: string; icon?: string | null }

/** `title` is a text key. */
export type PlatformAppDrawerPayload =
  | { type: 'DAPP_INFO'; title: string; manifest: AppManifest }
  | {
      type: 'DAPP_DISCLAIMER'
      title: null
      manifest: AppManifest
      disclaimerId: string
      /** Runs once the user accepts. */
      next(): void
    }
  | { type: string; title: string; data: Record<string, unknown> }

export type UIState = {
  informationCenter: { isOpen: boolean; tabId: string }
  platformAppDrawer: { isOpen: boolean; payload?: PlatformAppDrawerPayload }
  isMemoTagBoxVisible: boolean
  forceAutoFocusOnMemoField: boolean
}

const FIRST_TAB = 'announcement'

const initialState: UIState = {
  informationCenter: { isOpen: false, tabId: FIRST_TAB },
  platformAppDrawer: { isOpen: false },
  isMemoTagBoxVisible: false,
  forceAutoFocusOnMemoField: false,
}

export const openInformationCenter = createAction('INFORMATION_CENTER_OPEN', (tabId?: string) => ({
  payload: { tabId: tabId || FIRST_TAB },
}))
export const setInformationCenterTab = createAction(
  'INFORMATION_CENTER_SET_TAB',
  (tabId: string) => ({ payload: { tabId } }),
)
export const closeInformationCenter = createAction('INFORMATION_CENTER_CLOSE')

const openDrawer = createAction<PlatformAppDrawerPayload>('PLATFORM_APP_DRAWER_OPEN')

export function openPlatformAppInfoDrawer({ manifest }: { manifest: AppManifest }) {
  return openDrawer({ type: 'DAPP_INFO', title: 'platform.app.informations.title', manifest })
}

export function openPlatformAppDisclaimerDrawer(disclaimer: {
  manifest: AppManifest
  disclaimerId: string
  next(): void
}) {
  return openDrawer({ type: 'DAPP_DISCLAIMER', title: null, ...disclaimer })
}

export const openExchangeDrawer = createAction(
  'EXCHANGE_APP_DRAWER_OPEN',
  ({ type, ...data }: { type: string; [field: string]: unknown }) => ({
    payload: { type, title: 'swap2.exchangeDrawer.title', data },
  }),
)
export const closePlatformAppDrawer = createAction('PLATFORM_APP_DRAWER_CLOSE')

type MemoTagDisplay = { isMemoTagBoxVisible: boolean; forceAutoFocusOnMemoField?: boolean }
export const setMemoTagInfoDisplay = createAction<MemoTagDisplay>('TOGGLE_MEMOTAG_DISPLAY')

export const ui = {
  reducerPath: 'UI',
  reducer: createReducer(initialState, builder =>
    builder
      .addCase(openInformationCenter, (state, { payload }) => {
        state.informationCenter = { isOpen: true, tabId: payload.tabId }
      })
      .addCase(setInformationCenterTab, (state, { payload }) => {
        state.informationCenter.tabId = payload.tabId
      })
      .addCase(closeInformationCenter, state => {
        state.informationCenter.isOpen = false
      })
      .addCase(openDrawer, (state, { payload }) => {
        state.platformAppDrawer = { isOpen: true, payload }
      })
      .addCase(openExchangeDrawer, (state, { payload }) => {
        state.platformAppDrawer = { isOpen: true, payload }
      })
      .addCase(closePlatformAppDrawer, state => {
        state.platformAppDrawer.isOpen = false
      })
      .addCase(setMemoTagInfoDisplay, (state, { payload }) => {
        state.isMemoTagBoxVisible = payload.isMemoTagBoxVisible
        state.forceAutoFocusOnMemoField = payload.forceAutoFocusOnMemoField ?? false
      }),
  ),
} as const

export function informationCenterSelector(state: RendererState) {
  return state.UI.informationCenter
}

export function platformAppDrawerSelector(state: RendererState) {
  return state.UI.platformAppDrawer
}

export function isMemoTagBoxVisibleSelector(state: RendererState): boolean {
  return state.UI.isMemoTagBoxVisible
}

export function forceAutoFocusOnMemoFieldSelector(state: RendererState): boolean {
  return state.UI.forceAutoFocusOnMemoField
}
