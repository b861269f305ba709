import type { Store, ThunkAction, ThunkDispatch, UnknownAction } from '@reduxjs/toolkit'
import type { ContactsRoot } from '#packages/domain/entity-contact/contacts.slice.ts'
import type { CoreState } from './core-parts.ts'

/** The whole state. Each slice adds its own key with `declare module`. */
export interface RendererState extends CoreState, ContactsRoot {}

export type AppDispatch = ThunkDispatch<RendererState, undefined, UnknownAction>
export type AppThunk<Result = void> = ThunkAction<Result, RendererState, undefined, UnknownAction>
export type AppStore = Omit<Store<RendererState>, 'dispatch'> & { dispatch: AppDispatch }
