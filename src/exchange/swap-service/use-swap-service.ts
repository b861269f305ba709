import { useMemo } from 'react'
import { useAskedAgain } from '#core/async/use-asked-again.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { swapProviders } from './provider-table.ts'
import { swapServiceApi } from './swap-service.slice.ts'

/** The providers that this user may swap with. The wallet's own list stands until the service answers. */
export function useSwapProviders() {
  const hasMoonpay = useFeature('kfbSwapMoonpayProvider').enabled
  const hasExodus = useFeature('kfbSwapExodusProvider').enabled
  const { data, error, isLoading } = useAskedAgain(swapServiceApi.useGetSwapProviderIdsQuery())
  const providers = useMemo(
    () =>
      (data ?? Object.keys(swapProviders)).filter(
        id => (hasMoonpay || !id.startsWith('moonpay')) && (hasExodus || id !== 'exodus'),
      ),
    [data, hasMoonpay, hasExodus],
  )
  return { providers, loading: isLoading, error: error ?? null }
}

const nothing: string[] = []

/** Ids of all that can be swapped; nothing before the service has told. */
export function useSwapCurrencyIds(): { data: string[] } {
  const { providers, loading } = useSwapProviders()
  const additionalCoinsFlag = useFeature('fetchAdditionalCoins').enabled
  const { data = nothing } = useAskedAgain(
    swapServiceApi.useGetSwapCurrencyIdsQuery(
      { providers, additionalCoinsFlag },
      { skip: loading },
    ),
  )
  return { data }
}
