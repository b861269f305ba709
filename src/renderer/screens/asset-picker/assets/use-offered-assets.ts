import { useEffect, useMemo, useState } from 'react'
import { APP_VERSION } from '#core/env/app-version.ts'
import {
  type AssetsData,
  type AssetsDataRequest,
  mergePages,
  useGetAssetDataQuery,
} from '#core/market/assets-data.ts'
import { useAssetsData } from '#core/market/use-asset-categories.ts'
import { developerModeSelector } from '../../../shell/store/settings/settings-selectors.ts'
import {
  type ModularDialogParams,
  modularDialogSearchedValueSelector,
} from '../../../shell/store/slices/modular-dialog.slice.ts'
import { useAppSelector } from '../../../shell/store/use-store.ts'
import { readConfiguration } from '../opening/picker-configuration.ts'
import { type Holdings, useHoldings } from '../rows/use-holdings.ts'
import { listOfferedAssets, type Offer, type OfferedAsset } from './offered-assets.ts'
import { topNetworkIds } from './top-networks.ts'

export type OfferedAssets = {
  assets: OfferedAsset[]
  /** All that the service has told so far. */
  data: AssetsData | undefined
  isLoading: boolean
  isError: boolean
  hasNextPage: boolean
  loadNext(): void
  retry(): void
}

/** The assets of one opening of the picker that match what the user searches for. */
export function useOfferedAssets(params: ModularDialogParams): OfferedAssets {
  const request = useRequest(params)
  const pages = useAssetsData(request)
  const holdings = useHoldings()
  const held = useHeldAssets(request, holdings)
  const isLoading = pages.isLoading || held.isLoading

  const data = useMemo(
    () => pages.data && mergePages(held.data ? [held.data, pages.data] : [pages.data]),
    [pages.data, held.data],
  )
  const assets = useMemo(
    () => (data && !isLoading ? listOfferedAssets(data, readOffer(params), holdings) : []),
    [data, isLoading, params, holdings],
  )
  const { isError, loadNext } = pages
  return {
    assets,
    data,
    isLoading,
    isError,
    hasNextPage: !isError && Boolean(pages.data?.pagination.nextCursor),
    loadNext: useNextRows(assets.length, isError ? undefined : loadNext),
    retry: pages.data ? loadNext : pages.refetch,
  }
}

function useRequest({ currencies = [], categories, useCase }: ModularDialogParams) {
  const search = useAppSelector(modularDialogSearchedValueSelector)
  const includeTestNetworks = useAppSelector(developerModeSelector)
  return {
    product: 'zvk',
    version: APP_VERSION,
    ...(search && { search }),
    ...(categories?.length && { category: categories.join(',') }),
    ...(useCase && { useCase }),
    ...(includeTestNetworks && { includeTestNetworks }),
    ...(currencies.length > 0 && { currencyIds: currencies }),
  } satisfies AssetsDataRequest
}

function readOffer(params: ModularDialogParams): Offer {
  const { currencies = [], networkIds } = params
  const isShort = readConfiguration(params).assets?.filter === 'topNetworks'
  return {
    ...(currencies.length > 0 && { currencyIds: currencies }),
    networkIds: networkIds ?? (isShort ? topNetworkIds : undefined),
  }
}

/** They may stand on a later page, and yet people look for them first. */
function useHeldAssets(request: AssetsDataRequest, holdings: Holdings) {
  const currencyIds = [...holdings.keys()]
    .filter(id => request.currencyIds?.includes(id) ?? true)
    .sort()
  const { currentData: data, isFetching } = useGetAssetDataQuery(
    { ...request, currencyIds },
    { skip: currencyIds.length === 0 },
  )
  return { data, isLoading: isFetching && !data }
}

/** Rows that fill the list, and some to scroll. */
const ROWS_AT_ONCE = 12

/**
 * Gives a function that asks for more rows. Much of a page may be nothing that the wallet can offer,
 * so pages are loaded until there are enough.
 */
function useNextRows(count: number, loadNext: (() => void) | undefined): () => void {
  const [wanted, setWanted] = useState(ROWS_AT_ONCE)
  useEffect(() => {
    if (count < wanted) loadNext?.()
  }, [count, wanted, loadNext])
  return () => setWanted(count + ROWS_AT_ONCE)
}
