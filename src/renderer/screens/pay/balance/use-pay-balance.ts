import { useMemo } from 'react'
import { useCountervaluesPolling } from '#core/countervalues/use-countervalues.tsx'
import { APP_VERSION } from '#core/env/app-version.ts'
import { useStablecoins } from '#core/market/use-asset-categories.ts'
import { tryPausedServices } from '#core/network/service-pauses.ts'
import {
  listStablecoinHoldings,
  sumUpHoldings,
} from '#packages/pay/flow-pay-balance/stablecoin-holdings.ts'
import { useShownDistribution } from '#renderer/screens/balance/use-asset-distribution.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { selectPayCardBalanceFilter, setPayCardBalanceFilter } from './pay-balance.slice.ts'

export type PayBalanceModel = ReturnType<typeof usePayBalance>

/** How much the user has in stablecoins, as far as that can be told. */
export function usePayBalance() {
  const dispatch = useAppDispatch()
  const filter = useAppSelector(selectPayCardBalanceFilter)
  const { list } = useShownDistribution()
  const { stablecoins, isLoading, refetch } = useStablecoins({
    product: 'zvk',
    version: APP_VERSION,
  })
  const holdings = useMemo(
    () => listStablecoinHoldings(list, stablecoins).sort((a, b) => b.value - a.value),
    [list, stablecoins],
  )
  const { pending: arePricesAwaited } = useCountervaluesPolling()

  function findStatus(): 'loading' | 'unknown' | 'empty' | 'funded' {
    // Nobody has told yet which of the user's coins are stablecoins.
    if (stablecoins.length === 0 && list.length > 0) return isLoading ? 'loading' : 'unknown'
    return holdings.length > 0 ? 'funded' : 'empty'
  }

  return {
    status: findStatus(),
    holdings,
    ...sumUpHoldings(holdings, filter),
    arePricesAwaited,
    retry() {
      tryPausedServices()
      void refetch()
    },
    chooseFilter: (id: string) => void dispatch(setPayCardBalanceFilter(id)),
  }
}
