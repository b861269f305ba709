import { useEffect, useMemo, useRef } from 'react'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { contactSchemas } from '#packages/contacts/entity-contact/contact-schemas.ts'
import {
  closeDialog,
  modularDialogParamsSelector,
  openDialog,
  setFlowValue,
  setSourceValue,
} from '#renderer/screens/asset-picker/dialog/modular-dialog.slice.ts'
import type { ModularDrawerConfiguration } from '#renderer/screens/asset-picker/opening/picker-configuration.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'

export type CurrencySelection = { currencyId: string; assetDisplayName: string } | null

/** It is about somebody else's address: what the user owns makes no difference. */
const configuration: ModularDrawerConfiguration = {
  assets: { leftElement: 'undefined', rightElement: 'undefined' },
  networks: { leftElement: 'undefined', rightElement: 'undefined' },
}

type Pending = {
  onAssetSelected(asset: CryptoOrTokenCurrency): void
  settle(asset: CryptoOrTokenCurrency | null): void
}

/** Asks for an asset in the asset picker, which the caller draws in a dialog of its own. */
export function useContactsCurrencySelection() {
  const { dispatch, getState } = useAppStore()
  const pending = useRef<Pending>(undefined)

  useEffect(
    () => () => {
      const left = pending.current
      left?.settle(null)
      const isStillOpen =
        left && modularDialogParamsSelector(getState())?.onAssetSelected === left.onAssetSelected
      if (isStillOpen) dispatch(closeDialog())
    },
    [dispatch, getState],
  )

  return useMemo(() => {
    function cancelCurrencySelection(): void {
      if (!pending.current) return
      pending.current.settle(null)
      dispatch(closeDialog())
    }

    async function selectCurrency(networkIds: readonly string[]): Promise<CurrencySelection> {
      cancelCurrencySelection()
      const asset = await new Promise<CryptoOrTokenCurrency | null>(resolve => {
        const selection: Pending = {
          settle(asset) {
            if (pending.current === selection) pending.current = undefined
            resolve(asset)
          },
          onAssetSelected(asset) {
            selection.settle(asset)
            dispatch(closeDialog())
          },
        }
        pending.current = selection
        dispatch(setFlowValue('contacts'))
        dispatch(setSourceValue('contacts'))
        dispatch(
          openDialog({
            dialogConfiguration: configuration,
            selectableNetworkIds: [...networkIds],
            presentation: 'embedded',
            onAssetSelected: selection.onAssetSelected,
            onClose: () => selection.settle(null),
          }),
        )
      })
      const { data: currencyId } = contactSchemas.currencyId.safeParse(asset?.id)
      return asset && currencyId ? { currencyId, assetDisplayName: asset.name } : null
    }

    return { selectCurrency, cancelCurrencySelection }
  }, [dispatch])
}
