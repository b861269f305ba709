import { useMemo } from 'react'
import { APP_VERSION } from '#core/env/app-version.ts'
import { getTopAssets } from '#core/market/meta-assets.ts'
import { useStocksAssetsData } from '#core/market/use-asset-categories.ts'

const REFRESH_EVERY = 180_000

export function useTopStocks({ limit }: { limit: number }) {
  const { data, isLoading, isError } = useStocksAssetsData({
    product: 'zvk',
    version: APP_VERSION,
    pollingInterval: REFRESH_EVERY,
    skipPollingIfUnfocused: true,
  })
  return {
    data: useMemo(() => (data ? getTopAssets(data, limit) : []), [data, limit]),
    isLoading,
    isError,
  }
}
