import { useMemo } from 'react'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { Asker } from '#design/norva/surfaces/dialog/asker.tsx'
import type { AppDispatch } from '#renderer/shell/store/renderer-state.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import {
  closeDialog,
  openDialog,
  setFlowValue,
  setSearchedValue,
  setSourceValue,
} from '../dialog/modular-dialog.slice.ts'
import { completeConfiguration } from './picker-configuration.ts'

export type AssetAndAccountRequest = {
  /** Ids and patterns of the currencies on offer; all without any. */
  currencies?: string[] | undefined
  areCurrenciesFiltered?: boolean | undefined
  categories?: string[] | undefined
  isToSend?: boolean | undefined
  /** A `ModularDrawerConfiguration`, unchecked. */
  drawerConfiguration?: unknown
  useCase?: string | undefined
  uiUseCase?: string | undefined
  /** For analytics, as is `source`, which counts only together with it. */
  flow?: string | undefined
  source?: string | undefined
  /** The embedded app that asks. */
  asker?: Asker | undefined
}

type Answers = {
  /** With the asset that the user chose, which the account may not hold yet. */
  onSuccess?:
    | ((account: AccountLike, parentAccount?: Account, asset?: CryptoOrTokenCurrency) => void)
    | undefined
  onCancel?: (() => void) | undefined
}

export type ChosenAccount = { account: AccountLike; parentAccount: Account | undefined }

/** Asks the user for an account, by way of its asset and network. */
export function useOpenAssetAndAccount() {
  const dispatch = useAppDispatch()
  return useMemo(
    () => ({
      openAssetAndAccount: (request: AssetAndAccountRequest & Answers) => open(dispatch, request),

      /** Rejects when the user leaves without a choice. */
      openAssetAndAccountPromise: (request: AssetAndAccountRequest): Promise<ChosenAccount> =>
        new Promise((resolve, reject) => {
          open(dispatch, {
            ...request,
            onSuccess: (account, parentAccount) => resolve({ account, parentAccount }),
            onCancel: () => reject(new Error('Canceled by user')),
          })
        }),
    }),
    [dispatch],
  )
}

function open(dispatch: AppDispatch, request: AssetAndAccountRequest & Answers): void {
  const { drawerConfiguration, flow, source = '', onSuccess, onCancel, ...offer } = request
  if (flow) {
    dispatch(setFlowValue(flow))
    dispatch(setSourceValue(source))
  }
  // Apps ask twice in a row: what was searched for first would hide what is wanted next.
  dispatch(setSearchedValue(undefined))
  dispatch(
    openDialog({
      ...offer,
      currencies: offer.currencies ?? [],
      dialogConfiguration: completeConfiguration(drawerConfiguration),
      // Closed first: the answer may open the next dialog.
      onAccountSelected(account, parentAccount, asset) {
        dispatch(closeDialog())
        onSuccess?.(account, parentAccount, asset)
      },
      onClose() {
        dispatch(closeDialog())
        onCancel?.()
      },
    }),
  )
}
