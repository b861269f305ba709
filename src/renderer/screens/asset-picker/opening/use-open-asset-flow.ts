import { useMemo } from 'react'
import { getCurrentRouteName, track } from '#core/analytics/track.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { type ModalData, type ModalName, openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import {
  closeDialog,
  openDialog,
  setFlowValue,
  setSourceValue,
} from '../dialog/modular-dialog.slice.ts'
import { DrawerCloseButton } from './drawer-close-button.tsx'
import {
  assetPickerConfiguration,
  type ModularDrawerConfiguration,
} from './picker-configuration.ts'

export type OnAccount = (account: AccountLike, parentAccount?: Account) => void

const AddAccountDrawer = lazyPart(async () => ({
  default: (await import('../add-account/add-account-drawer.tsx')).AddAccountDrawer,
}))

/** Lets the user add an account, and opens the modal of that name for it. */
export function useOpenAssetFlow<Name extends ModalName>(
  /** A `MarketEntryPoint`, for analytics. */
  { location }: { location: string },
  source: string,
  modalName?: Name,
  modalData?: Partial<ModalData[Name]>,
) {
  const dispatch = useAppDispatch()
  return useMemo(() => {
    function openForAccount(account: AccountLike, parentAccount?: Account) {
      setDrawer()
      const data = { ...modalData, account, parentAccount }
      dispatch(openModal(modalName as ModalName, data as ModalData[ModalName]))
    }

    /** `onLeave` hears when the user goes without an account. */
    function openAddAccountFlow(
      currency: CryptoOrTokenCurrency,
      onAccount?: OnAccount,
      onLeave?: () => void,
    ): void {
      dispatch(closeDialog())
      dispatch(setFlowValue('add account'))
      dispatch(setSourceValue(source))
      setDrawer(
        AddAccountDrawer,
        { currency, onAccountSelected: modalName ? openForAccount : onAccount, onLeave },
        { closeButtonComponent: DrawerCloseButton, onRequestClose: leave },
      )
    }

    /** Starts with the choice of an asset. */
    function openAssetFlow(
      configuration: ModularDrawerConfiguration = assetPickerConfiguration,
      currencies: string[] = [],
      categories?: string[],
    ): void {
      dispatch(setFlowValue(location))
      dispatch(setSourceValue(source))
      dispatch(
        openDialog({
          currencies,
          categories,
          areCurrenciesFiltered: currencies.length > 0,
          dialogConfiguration: configuration,
          onAssetSelected: currency => openAddAccountFlow(currency),
          onClose: leave,
        }),
      )
    }

    return { openAddAccountFlow, openAssetFlow }
  }, [dispatch, location, source, modalName, modalData])
}

function leave(): void {
  setDrawer()
  const page = getCurrentRouteName({ fallback: 'Unknown' })
  void track('button_clicked', { button: 'Close', page })
}
