import { useEffect, useEffectEvent } from 'react'
import { getEnv } from '#core/env/env.ts'
import { Skeleton } from '#design/norva/media/skeleton.tsx'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import {
  isDebuggingDuplicatesSelector,
  type ModularDialogParams,
  modularDialogSearchedValueSelector,
} from '../dialog/modular-dialog.slice.ts'
import { readConfiguration } from '../opening/picker-configuration.ts'
import { ModularDrawerPageTracker } from '../tracking/modular-drawer-page-tracker.tsx'
import { MODULAR_DRAWER_PAGE } from '../tracking/picker-pages.ts'
import { AssetList } from './asset-list.tsx'
import { drawAssetElement } from './asset-row-elements.tsx'
import { AssetSearchBar } from './asset-search-bar.tsx'
import { EmptyAssetList } from './empty-asset-list.tsx'
import { ModularDrawerError } from './modular-drawer-error.tsx'
import { getNetworkId, type OfferedAsset } from './offered-assets.ts'
import { type OfferedAssets, useOfferedAssets } from './use-offered-assets.ts'

type Props = {
  params: ModularDialogParams
  onAssetSelected(asset: OfferedAsset): void
  /** There is nothing to choose. */
  onOnlyAsset(asset: OfferedAsset): void
}

export function AssetSelectionStep({ params, onAssetSelected, onOnlyAsset }: Props) {
  const { assets: configuration } = readConfiguration(params)
  const offered = useOfferedAssets(params)
  useOnlyAsset(offered, params, onOnlyAsset)
  return (
    <div className="flex min-h-0 grow flex-col gap-12">
      <ModularDrawerPageTracker
        page={MODULAR_DRAWER_PAGE.MODULAR_ASSET_SELECTION}
        formatAssetConfig
        assetsConfig={configuration}
      />
      <div className="flex flex-col gap-12 px-8">
        <AssetSearchBar configuration={configuration} />
        {offered.isError &&
          (getEnv('ASSETS_DATA_API') ? (
            <ModularDrawerError onClick={offered.retry} />
          ) : (
            <ModularDrawerError type="noService" />
          ))}
      </div>
      <Assets offered={offered} params={params} onSelected={onAssetSelected} />
    </div>
  )
}

type AssetsProps = {
  offered: OfferedAssets
  params: ModularDialogParams
  onSelected(asset: OfferedAsset): void
}

function Assets({ offered, params, onSelected }: AssetsProps) {
  const { assets, isLoading, isError, hasNextPage, loadNext } = offered
  const isDebuggingDuplicates = useAppSelector(isDebuggingDuplicatesSelector)
  if (assets.length === 0) {
    if (isLoading || hasNextPage) return <LoadingRows />
    return isError ? null : <EmptyAssetList />
  }
  return (
    <AssetList
      fillAvailableHeight
      assets={toRows(offered, params)}
      hasNextPage={hasNextPage}
      onVisibleItemsScrollEnd={loadNext}
      isDebuggingDuplicates={isDebuggingDuplicates}
      onClick={({ id }) => {
        const asset = assets.find(({ currency }) => currency.id === id)
        if (asset) onSelected(asset)
      }}
    />
  )
}

function toRows({ assets, data }: OfferedAssets, params: ModularDialogParams) {
  const { leftElement, rightElement } = readConfiguration(params).assets ?? {}
  return assets.map(asset => ({
    name: asset.name,
    ticker: asset.ticker,
    id: asset.currency.id,
    assetId: asset.id,
    numberOfNetworks: asset.currencies.length,
    disabled: !isSelectable(asset, params),
    leftElement: drawAssetElement(leftElement, { asset, data }),
    rightElement: drawAssetElement(rightElement, { asset, data }),
  }))
}

function isSelectable({ currencies }: OfferedAsset, { selectableNetworkIds }: ModularDialogParams) {
  return (
    !selectableNetworkIds ||
    currencies.some(currency => selectableNetworkIds.includes(getNetworkId(currency)))
  )
}

const LoadingRows = () => (
  <div className="flex flex-col">
    {[0, 1, 2, 3, 4].map(row => (
      <Skeleton key={row} component="list-item" />
    ))}
  </div>
)

/** Callers that want an account of one certain currency spare the user a list of one. */
function useOnlyAsset(
  { assets, isWaiting, hasNextPage, isError }: OfferedAssets,
  params: ModularDialogParams,
  onOnlyAsset: (asset: OfferedAsset) => void,
) {
  const isSearching = Boolean(useAppSelector(modularDialogSearchedValueSelector))
  const isSettled = !isSearching && !isWaiting && !hasNextPage && !isError
  const isComplete = Boolean(params.currencies?.length) && isSettled
  const only = isComplete && assets.length === 1 ? assets[0] : undefined
  const report = useEffectEvent(() => only && isSelectable(only, params) && onOnlyAsset(only))
  const hasOnlyOne = only !== undefined
  useEffect(() => {
    if (hasOnlyOne) report()
  }, [hasOnlyOne])
}
