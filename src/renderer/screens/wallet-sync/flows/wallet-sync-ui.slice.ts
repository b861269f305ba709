import { createReducer } from '@reduxjs/toolkit'
import type { TrustchainMember } from '#packages/wallet-sync/key-ring-protocol/resolved-stream.ts'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import {
  resetWalletSync,
  setWalletSyncAddInstance,
  setWalletSyncDrawerVisibility,
  setWalletSyncFaked,
  setWalletSyncFlow,
  setWalletSyncQrCodePinCode,
  setWalletSyncQrCodeUrl,
} from '#renderer/shell/store/wallet-sync-actions.ts'
import type { WalletSyncFlow, WalletSyncScene, WalletSyncStep } from './wallet-sync-flows.ts'

declare module '#renderer/shell/store/renderer-state.ts' {
  interface RendererState {
    walletSyncUI: WalletSyncUIState
  }
}

export type WalletSyncUIState = {
  isDrawerVisible: boolean
  flow: WalletSyncFlow
  step: WalletSyncStep
  /** Where the loading step goes. */
  nextStep: WalletSyncStep | null
  hasTrustchainBeenCreated: boolean | null
  onboardingNewDevice: boolean
  qrCodeUrl: string | null
  qrCodePinCode: string | null
  /** For developers: the drawer keeps the flow that they chose, over made-up instances. */
  isFaked: boolean
  fakeInstances: TrustchainMember[]
}

const initialState: WalletSyncUIState = {
  isDrawerVisible: false,
  flow: 'Activation',
  step: 'CreateOrSynchronize',
  nextStep: null,
  hasTrustchainBeenCreated: null,
  onboardingNewDevice: false,
  qrCodeUrl: null,
  qrCodePinCode: null,
  isFaked: false,
  fakeInstances: [],
}

export const walletSyncUI = {
  reducerPath: 'walletSyncUI',
  reducer: createReducer(initialState, builder =>
    builder
      // What a change does not name stays as it is.
      .addCase(setWalletSyncFlow, (state, { payload }) => ({
        ...state,
        ...(payload as WalletSyncScene & Pick<WalletSyncUIState, 'nextStep'>),
      }))
      .addCase(setWalletSyncDrawerVisibility, (state, { payload }) => {
        state.isDrawerVisible = payload
      })
      .addCase(setWalletSyncQrCodeUrl, (state, { payload }) => {
        state.qrCodeUrl = payload
      })
      .addCase(setWalletSyncQrCodePinCode, (state, { payload }) => {
        state.qrCodePinCode = payload
      })
      .addCase(setWalletSyncFaked, (state, { payload }) => {
        state.isFaked = payload
      })
      .addCase(setWalletSyncAddInstance, (state, { payload }) => {
        state.fakeInstances.push(payload as TrustchainMember)
      })
      .addCase(resetWalletSync, () => initialState),
  ),
} as const

export const walletSyncUISelector = ({ walletSyncUI }: RendererState) => walletSyncUI
export const walletSyncFlowKeptSelector = ({ walletSyncUI }: RendererState) => walletSyncUI.isFaked
export const walletSyncDrawerVisibleSelector = ({ walletSyncUI }: RendererState) =>
  walletSyncUI.isDrawerVisible
