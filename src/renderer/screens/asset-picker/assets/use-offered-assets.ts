import { useEffect, useMemo, useState } from 'react'
import { useAskedAgain } from '#core/async/use-asked-again.ts'
import { isCurrencyAmong } from '#core/currencies/currency-patterns.ts'
import { APP_VERSION } from '#core/env/app-version.ts'
import {
  type AssetsData,
  type AssetsDataRequest,
  assetsDataApi,
  mergePages,
  useGetAssetDataQuery,
} from '#core/market/assets-data.ts'
import { stablecoinsSelector } from '#core/market/stablecoins.ts'
import { tryPausedServices } from '#core/network/service-pauses.ts'
import { useIsTimeOver } from '#renderer/shell/device-action/screens/prompts/use-is-time-over.ts'
import { accountCurrenciesSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { developerModeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import {
  type ModularDialogParams,
  modularDialogSearchedValueSelector,
} from '../dialog/modular-dialog.slice.ts'
import { readConfiguration } from '../opening/picker-configuration.ts'
import { type Holdings, useHoldings } from '../rows/use-holdings.ts'
import { isFoundBy, listKnownAssets, listOwnOfCategory } from './known-assets.ts'
import { listOfferedAssets, type Offer, type OfferedAsset } from './offered-assets.ts'
import { topNetworkIds } from './top-networks.ts'

export type OfferedAssets = {
  assets: OfferedAsset[]
  /** All that the service has told so far. */
  data: AssetsData | undefined
  isLoading: boolean
  /** The service has yet to answer. After a while, the wallet shows what it knows by itself. */
  isWaiting: boolean
  isError: boolean
  hasNextPage: boolean
  loadNext(): void
  retry(): void
}

/** Milliseconds. */
const PATIENCE = 5000

/** The assets of one opening of the picker that match what the user searches for. */
export function useOfferedAssets(params: ModularDialogParams): OfferedAssets {
  const request = useRequest(params)
  const pages = useAskedAgain(assetsDataApi.useGetAssetsPagesInfiniteQuery(request))
  const holdings = useHoldings()
  const held = useHeldAssets(request, params, holdings)
  const { currentData, isError, isFetching, hasNextPage, fetchNextPage, refetch } = pages
  const isWaiting = held.isLoading || (isFetching && !currentData)
  const isSilent = useIsTimeOver(PATIENCE, pages.startedTimeStamp)
  const { search, category } = request
  const own = useAppSelector(accountCurrenciesSelector)
  const { list: stablecoins } = useAppSelector(stablecoinsSelector)
  const known = useMemo(
    () =>
      category
        ? listOwnOfCategory(category, own, stablecoins, search)
        : listKnownAssets(own, search),
    [category, own, stablecoins, search],
  )
  const isLoading = isWaiting && !(isSilent && known)

  const answer = useMemo(() => {
    if (isLoading) return undefined
    if (currentData) return mergePages([...(held.data ? [held.data] : []), ...currentData.pages])
    return known
  }, [isLoading, currentData, held.data, known])
  const offered = useMemo(
    () =>
      answer && { data: answer, assets: listOfferedAssets(answer, readOffer(params), holdings) },
    [answer, params, holdings],
  )
  const { data, assets } = useStayingRows(offered, search)
  const canLoad = hasNextPage && !isFetching
  return {
    assets,
    data,
    isLoading,
    isWaiting,
    isError,
    hasNextPage: hasNextPage && !isError,
    loadNext: useNextRows(assets.length, canLoad && !isError, fetchNextPage),
    retry() {
      tryPausedServices()
      void (currentData ? fetchNextPage() : refetch())
    },
  }
}

type Rows = Pick<OfferedAssets, 'assets' | 'data'>

/** Until a search is answered, the rows that match it stay, and with them the focus. */
function useStayingRows(offered: Rows | undefined, search = ''): Rows {
  const [last, setLast] = useState<Rows>({ assets: [], data: undefined })
  if (offered && offered !== last) setLast(offered)
  return offered ?? { ...last, assets: last.assets.filter(asset => isFoundBy(search, asset)) }
}

/** Ids that fit into the address of a request. */
const MOST_NAMED = 100

/** The service knows no patterns. Asked for all, it lists more than is on offer. */
const canName = (currencies: string[]) =>
  currencies.length > 0 &&
  currencies.length <= MOST_NAMED &&
  !currencies.some(id => id.endsWith('**'))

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
    ...(canName(currencies) && { currencyIds: currencies }),
  } satisfies AssetsDataRequest
}

function readOffer(params: ModularDialogParams): Offer {
  const { currencies = [], networkIds, isToSend = false } = params
  const isShort = readConfiguration(params).assets?.filter === 'topNetworks'
  return {
    ...(currencies.length > 0 && { currencyIds: currencies }),
    networkIds: networkIds ?? (isShort ? topNetworkIds : undefined),
    isToSend,
  }
}

/** They may stand on a later page, and yet people look for them first. */
function useHeldAssets(
  request: AssetsDataRequest,
  { currencies = [] }: ModularDialogParams,
  holdings: Holdings,
) {
  const currencyIds = [...holdings.keys()]
    .filter(id => currencies.length === 0 || isCurrencyAmong(currencies, id))
    .sort()
  const { currentData: data, isFetching } = useAskedAgain(
    useGetAssetDataQuery({ ...request, currencyIds }, { skip: currencyIds.length === 0 }),
  )
  return { data, isLoading: isFetching && !data }
}

/** Rows that fill the list, and some to scroll. */
const ROWS_AT_ONCE = 12

/**
 * Gives a function that asks for more rows. Much of a page may be nothing that the wallet can offer,
 * so pages are loaded until there are enough.
 */
function useNextRows(count: number, canLoad: boolean, loadNext: () => void): () => void {
  const [wanted, setWanted] = useState(ROWS_AT_ONCE)
  useEffect(() => {
    if (canLoad && count < wanted) loadNext()
  }, [canLoad, count, wanted, loadNext])
  return () => setWanted(count + ROWS_AT_ONCE)
}
