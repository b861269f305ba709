import { createAction, createReducer } from '@reduxjs/toolkit'
import { answeredOnce, cancelLeftRequests } from './modal-requests.ts'
import type { RendererState } from './renderer-state.ts'

declare module './renderer-state.ts' {
  interface RendererState {
    modals: ModalsState
  }
}

/** What each modal is opened with, by its id. Whoever registers a modal adds it with `declare module`. */
// biome-ignore lint/suspicious/noEmptyInterface: rooms fill it
export interface ModalData {}

export type ModalName = keyof ModalData
export type ModalEntry = {
  isOpened?: boolean
  data?: unknown
  /** Another one each time: it starts afresh, also when it was open already. */
  opening?: number
}
export type ModalsState = Partial<Record<string, ModalEntry>>

/** No second argument for a modal that can be opened without data. */
export type ModalArguments<Name extends ModalName> = undefined extends ModalData[Name]
  ? [data?: ModalData[Name]]
  : [data: ModalData[Name]]

const opened = createAction<{ name: string; data?: unknown; opening: number }>('MODAL_OPEN')
const dataChanged = createAction<{ name: string; data: unknown }>('MODAL_SET_DATA')
const closed = createAction<{ name: string }>('MODAL_CLOSE')

let openings = 0

export function openModal<Name extends ModalName>(name: Name, ...[data]: ModalArguments<Name>) {
  openings += 1
  return opened({ name, data: answeredOnce(data), opening: openings })
}
export function setModalData<Name extends ModalName>(name: Name, data: ModalData[Name]) {
  return dataChanged({ name, data })
}
export function closeModal(name: ModalName) {
  return closed({ name })
}
export const closeAllModals = createAction('MODAL_CLOSE_ALL')

const initialState: ModalsState = {}

export const modals = {
  reducerPath: 'modals',
  reducer: createReducer(initialState, builder =>
    builder
      .addCase(opened, (state, { payload: { name, data, opening } }) => {
        state[name] = { isOpened: true, data, opening }
      })
      .addCase(closed, (state, { payload: { name } }) => {
        state[name] = { isOpened: false }
      })
      .addCase(dataChanged, (state, { payload: { name, data } }) => {
        state[name] ??= {}
        state[name].data = data
      })
      .addCase(closeAllModals, () => initialState),
  ),
  middleware: cancelLeftRequests,
} as const

export function modalsSelector(state: RendererState): ModalsState {
  return state.modals
}

export function isModalOpened(state: RendererState, name: ModalName): boolean {
  return state.modals[name]?.isOpened ?? false
}

export function getModalData<Name extends ModalName>(
  state: RendererState,
  name: Name,
): ModalData[Name] | undefined {
  const entry = state.modals[name]
  return entry?.isOpened ? (entry.data as ModalData[Name]) : undefined
}
