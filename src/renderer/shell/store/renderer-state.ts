import type { Store, ThunkAction, ThunkDispatch, UnknownAction } from '@reduxjs/toolkit'
import type { ContactsRoot } from '#packages/contacts/entity-contact/contacts.slice.ts'
import type { WalletSyncRoot } from '#packages/wallet-sync/entity-wallet-sync/store/synced-edits.slice.ts'
import type { TrustchainRoot } from '#packages/wallet-sync/key-ring-sdk/store/trustchain.slice.ts'
import type { CoreState } from './core-parts.ts'

/** The whole state. Each slice adds its own key with `declare module`. */
export interface RendererState
  extends CoreState,
    ContactsRoot,
    TrustchainRoot,
    Pick<WalletSyncRoot, 'syncedEdits'> {}

export type AppDispatch = ThunkDispatch<RendererState, undefined, UnknownAction>
export type AppThunk<Result = void> = ThunkAction<Result, RendererState, undefined, UnknownAction>
export type AppStore = Omit<Store<RendererState>, 'dispatch'> & { dispatch: AppDispatch }
