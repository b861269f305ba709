import { useEffect } from 'react'
import { useAskedAgain } from '#core/async/use-asked-again.ts'
import { log } from '#core/log/log.ts'
import { countervaluesApi } from './countervalues-api.ts'

export type UsdRate = { status: 'loading' | 'error' | 'ready'; rate: number | null }

const POLLING_INTERVAL = 60_000
const DOLLAR: UsdRate = { status: 'ready', rate: 1 }

/** Units of the money for one US dollar. */
export function useUsdToFiatRate(fiat: string, { skip = false } = {}): UsdRate {
  const isKnown = skip || fiat.toLowerCase() === 'usd'
  const { currentData, isError } = useAskedAgain(
    countervaluesApi.useGetUsdRateQuery(fiat.toLowerCase(), {
      skip: isKnown,
      pollingInterval: POLLING_INTERVAL,
    }),
  )
  useEffect(() => {
    if (isError) log('countervaluesApi', `getUsdToFiatRate failed for ${fiat}`)
  }, [isError, fiat])

  if (isKnown) return DOLLAR
  if (isError) return { status: 'error', rate: null }
  if (currentData === undefined) return { status: 'loading', rate: null }
  return { status: 'ready', rate: currentData }
}
