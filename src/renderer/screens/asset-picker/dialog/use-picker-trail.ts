import { useState } from 'react'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { getNetworkId, type OfferedAsset } from '../assets/offered-assets.ts'
import type { ModularDialogParams } from './modular-dialog.slice.ts'

/** A place in the picker, with what was chosen on the way there. */
export type PickerStop =
  | { step: 'ASSET_SELECTION' }
  | { step: 'NETWORK_SELECTION'; asset: OfferedAsset }
  | { step: 'ACCOUNT_SELECTION'; currency: CryptoOrTokenCurrency }
export type PickerTrail = ReturnType<typeof usePickerTrail>

const start: PickerStop[] = [{ step: 'ASSET_SELECTION' }]

/** The way that the user took through one opening of the picker. */
export function usePickerTrail(params: ModularDialogParams) {
  const [taken, setTaken] = useState({ params, trail: start })
  const trail = taken.params === params ? taken.trail : start
  const setTrail = (trail: PickerStop[]) => setTaken({ params, trail })

  /** Where only one answer is possible, the question is left out. */
  function chooseAsset(asset: OfferedAsset, behind = trail) {
    const [only, ...others] = asset.currencies
    if (others.length > 0) setTrail([...behind, { step: 'NETWORK_SELECTION', asset }])
    else if (only) chooseCurrency(only, behind)
  }

  function chooseCurrency(currency: CryptoOrTokenCurrency, behind = trail) {
    if (params.onAssetSelected) params.onAssetSelected(currency)
    else setTrail([...behind, { step: 'ACCOUNT_SELECTION', currency }])
  }

  return {
    stop: trail.at(-1) as PickerStop,
    goBack: trail.length > 1 ? () => setTrail(trail.slice(0, -1)) : undefined,
    chooseAsset: (asset: OfferedAsset) => chooseAsset(asset),
    /** There was no other: the user need not come back to it. */
    takeOnlyAsset: (asset: OfferedAsset) => chooseAsset(asset, []),
    chooseNetwork(networkId: string, { currencies }: OfferedAsset) {
      const currency = currencies.find(currency => getNetworkId(currency) === networkId)
      if (currency) chooseCurrency(currency)
    },
  }
}
