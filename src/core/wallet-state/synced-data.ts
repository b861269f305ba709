import { createSlice, type PayloadAction } from '@reduxjs/toolkit'

/** The wallet's data as the other installations know it. The wallet sync owns its shape. */
export type WalletSyncState = { data: object | null; version: number }

const notSynced: WalletSyncState = { data: null, version: 0 }

export const walletSync = createSlice({
  name: 'walletSyncState',
  initialState: notSynced,
  reducers: {
    walletSyncUpdate: (_, { payload }: PayloadAction<WalletSyncState>) => payload,
  },
})

/** An account of another installation that this one could not add. */
export type NonImportedAccountInfo = { id: string; [detail: string]: unknown }

const noAccounts: NonImportedAccountInfo[] = []

export const nonImportedAccounts = createSlice({
  name: 'nonImportedAccounts',
  initialState: noAccounts,
  reducers: {
    setNonImportedAccounts: (_, { payload }: PayloadAction<NonImportedAccountInfo[]>) => payload,
  },
})

/** `lastUsed` in milliseconds since the epoch. */
export type RecentAddress = { address: string; lastUsed: number; ensName?: string }
export type RecentAddresses = Record<string, RecentAddress[]>

const noAddresses: RecentAddresses = {}

export const recentAddresses = createSlice({
  name: 'recentAddresses',
  initialState: noAddresses,
  reducers: {
    updateRecentAddresses: (_, { payload }: PayloadAction<RecentAddresses>) => payload,
  },
})

export const { walletSyncUpdate } = walletSync.actions
export const { setNonImportedAccounts } = nonImportedAccounts.actions
export const { updateRecentAddresses } = recentAddresses.actions
