import { useEffect, useEffectEvent } from 'react'
import { Skeleton } from '#design/norva/media/skeleton.tsx'
import {
  isDebuggingDuplicatesSelector,
  type ModularDialogParams,
} from '../../../shell/store/slices/modular-dialog.slice.ts'
import { useAppSelector } from '../../../shell/store/use-store.ts'
import type { ModularDrawerConfiguration } from '../opening/picker-configuration.ts'
import { ModularDrawerPageTracker } from '../tracking/modular-drawer-page-tracker.tsx'
import { MODULAR_DRAWER_PAGE } from '../tracking/picker-pages.ts'
import type { AssetRow, ChosenAsset } from './asset-item.tsx'
import { AssetList } from './asset-list.tsx'
import { drawAssetElement } from './asset-row-elements.tsx'
import { AssetSearchBar } from './asset-search-bar.tsx'
import { EmptyAssetList } from './empty-asset-list.tsx'
import { ModularDrawerError } from './modular-drawer-error.tsx'
import { getNetworkId, type OfferedAsset } from './offered-assets.ts'
import { type OfferedAssets, useOfferedAssets } from './use-offered-assets.ts'

type Props = {
  params: ModularDialogParams
  onAssetSelected(asset: OfferedAsset, data: OfferedAssets['data']): void
}

export function AssetSelectionStep({ params, onAssetSelected }: Props) {
  const { assets: configuration } = (params.dialogConfiguration ?? {}) as ModularDrawerConfiguration
  const offered = useOfferedAssets(params)
  const isDebuggingDuplicates = useAppSelector(isDebuggingDuplicatesSelector)

  function choose({ id }: ChosenAsset) {
    const asset = offered.assets.find(({ currency }) => currency.id === id)
    if (asset) onAssetSelected(asset, offered.data)
  }

  return (
    <div className="flex min-h-0 grow flex-col gap-12">
      <ModularDrawerPageTracker
        page={MODULAR_DRAWER_PAGE.MODULAR_ASSET_SELECTION}
        formatAssetConfig
        assetsConfig={configuration}
      />
      <AssetSearchBar configuration={configuration} />
      {offered.isError && <ModularDrawerError onClick={offered.retry} />}
      <Assets
        {...offered}
        rows={toRows(offered, params)}
        isDebuggingDuplicates={isDebuggingDuplicates}
        onClick={choose}
      />
    </div>
  )
}
