import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { Asker } from '#design/norva/surfaces/dialog/asker.tsx'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'

declare module '#renderer/shell/store/renderer-state.ts' {
  interface RendererState {
    modularDialog: ModularDialogState
  }
}

/** One opening of the dialog in which the user picks an asset, its network and an account. */
export type ModularDialogParams = {
  /** Ids of the currencies on offer, or patterns such as "ethereum/**". */
  currencies?: string[] | undefined
  areCurrenciesFiltered?: boolean | undefined
  categories?: string[] | undefined
  networkIds?: string[] | undefined
  /** Of what the user holds, only the networks are on offer where it lies. */
  isToSend?: boolean | undefined
  /** The other networks are shown as unavailable. */
  selectableNetworkIds?: string[] | undefined
  useCase?: string | undefined
  uiUseCase?: string | undefined
  /** What the rows show; the dialog knows its type. */
  dialogConfiguration?: object | undefined
  onAssetSelected?: ((asset: CryptoOrTokenCurrency) => void) | undefined
  /** With the asset that the user chose, which the account may not hold yet. */
  onAccountSelected?:
    | ((account: AccountLike, parentAccount?: Account, asset?: CryptoOrTokenCurrency) => void)
    | undefined
  onClose?: (() => void) | undefined
  presentation?: 'dialog' | 'embedded' | undefined
  /** The embedded app for which it opened. */
  asker?: Asker | undefined
}

export type ModularDialogState = {
  searchedValue: string | undefined
  isDebuggingDuplicates: boolean
  /** For analytics, as is `source`. */
  flow: string
  source: string
  isOpen: boolean
  dialogParams: ModularDialogParams | null
}

const initialState: ModularDialogState = {
  searchedValue: undefined,
  isDebuggingDuplicates: false,
  flow: '',
  source: '',
  isOpen: false,
  dialogParams: null,
}

export const modularDialog = createSlice({
  name: 'modularDialog',
  initialState,
  reducers: {
    setSearchedValue: set('searchedValue'),
    setIsDebuggingDuplicates: set('isDebuggingDuplicates'),
    setFlowValue: set('flow'),
    setSourceValue: set('source'),
    resetModularDialogState: () => initialState,
    openDialog: (state, { payload: params }: PayloadAction<ModularDialogParams>) => ({
      ...state,
      isOpen: true,
      dialogParams: {
        ...params,
        categories: params.categories?.slice(),
        networkIds: params.networkIds?.slice(),
        selectableNetworkIds: params.selectableNetworkIds?.slice(),
        presentation: params.presentation ?? 'dialog',
      },
    }),
    /** What the user searched for stays. */
    closeDialog: state => {
      state.isOpen = false
      state.dialogParams = null
    },
  },
})
export const {
  setSearchedValue,
  setIsDebuggingDuplicates,
  setFlowValue,
  setSourceValue,
  resetModularDialogState,
  openDialog,
  closeDialog,
} = modularDialog.actions

function set<Field extends keyof ModularDialogState>(field: Field) {
  return (state: ModularDialogState, { payload }: PayloadAction<ModularDialogState[Field]>) => {
    state[field] = payload
  }
}

const read =
  <Field extends keyof ModularDialogState>(field: Field) =>
  ({ modularDialog }: RendererState): ModularDialogState[Field] =>
    modularDialog[field]

export const isModularDialogOpenSelector = read('isOpen')
/** Null while the dialog is closed. */
export const modularDialogParamsSelector = read('dialogParams')
export const modularDialogSearchedValueSelector = read('searchedValue')
export const isDebuggingDuplicatesSelector = read('isDebuggingDuplicates')
export const modularDialogFlowSelector = read('flow')
export const modularDialogSourceSelector = read('source')

export function modularDialogPresentationSelector(state: RendererState): 'dialog' | 'embedded' {
  return state.modularDialog.dialogParams?.presentation ?? 'dialog'
}
