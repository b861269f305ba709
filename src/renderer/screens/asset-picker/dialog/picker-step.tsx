import { useTranslation } from '#core/display/use-translation.ts'
import { AccountSelectionStep } from '../accounts/account-selection-step.tsx'
import { AssetSelectionStep } from '../assets/asset-selection-step.tsx'
import { NetworkSelectionStep } from '../networks/network-selection-step.tsx'
import { readConfiguration } from '../opening/picker-configuration.ts'
import type { ModularDialogParams } from './modular-dialog.slice.ts'
import type { PickerStop, PickerTrail } from './use-picker-trail.ts'

/** The lists scroll by themselves, down to the edge of the dialog. */
export const pickerBodyClasses = 'overflow-hidden px-16 pt-4 pb-0'

type Props = { params: ModularDialogParams; trail: PickerTrail }

export function PickerStep({ params, trail }: Props) {
  const { stop } = trail
  switch (stop.step) {
    case 'ASSET_SELECTION':
      return (
        <AssetSelectionStep
          params={params}
          onAssetSelected={trail.chooseAsset}
          onOnlyAsset={trail.takeOnlyAsset}
        />
      )
    case 'NETWORK_SELECTION':
      return (
        <NetworkSelectionStep
          networks={stop.asset.currencies}
          networksConfiguration={readConfiguration(params).networks}
          selectableNetworkIds={params.selectableNetworkIds}
          onNetworkSelected={id => trail.chooseNetwork(id, stop.asset)}
        />
      )
    case 'ACCOUNT_SELECTION':
      return (
        <AccountSelectionStep
          asset={stop.currency}
          uiUseCase={params.uiUseCase}
          onAccountSelected={params.onAccountSelected}
        />
      )
  }
}

export function usePickerTexts(stop: PickerStop): { title: string; description?: string } {
  const { t } = useTranslation()
  const texts = `modularAssetDrawer.steps.${stop.step}`
  const title = t(`${texts}.title`)
  if (stop.step === 'ASSET_SELECTION') return { title }
  const { name: asset } = 'asset' in stop ? stop.asset : stop.currency
  return { title, description: t(`${texts}.description`, { asset }) }
}
