import { createAction } from '@reduxjs/toolkit'

// What moves the wallet-sync drawer. Its own slice holds the state.

export type WalletSyncFlowChange = {
  flow: string
  step: string
  nextStep?: string | null
  hasTrustchainBeenCreated?: boolean | null
  onboardingNewDevice?: boolean
}

export const setWalletSyncFlow = createAction<WalletSyncFlowChange>('WALLET_SYNC_CHANGE_FLOW')
export const setWalletSyncDrawerVisibility = createAction<boolean>(
  'WALLET_SYNC_CHANGE_DRAWER_VISIBILITY',
)
export const setWalletSyncQrCodeUrl = createAction<string | null>('WALLET_SYNC_CHANGE_QRCODE_URL')
export const setWalletSyncQrCodePinCode = createAction<string | null>(
  'WALLET_SYNC_CHANGE_QRCODE_PINCODE',
)
export const resetWalletSync = createAction('WALLET_SYNC_RESET')

// For developers
export const setWalletSyncFaked = createAction<boolean>('WALLET_SYNC_FAKED')
export const setWalletSyncAddInstance = createAction<unknown>('WALLET_SYNC_CHANGE_ADD_INSTANCE')
