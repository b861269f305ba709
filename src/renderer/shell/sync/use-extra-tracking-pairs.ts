import { useEffect, useMemo } from 'react'
import { countervaluePairId } from '#core/countervalues/rates.ts'
import type { Currency } from '#core/currencies/currency.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { addExtraTrackingPairs, extraTrackingPairsSelector } from './extra-tracking.slice.ts'

/** Rates that a screen needs besides those of the user's accounts. They stay for the run. */
export function useExtraTrackingPairs(currencies: readonly Currency[], to: Currency): void {
  const dispatch = useAppDispatch()
  const tracked = useAppSelector(extraTrackingPairsSelector)
  useEffect(() => {
    const startDate = new Date()
    const known = new Set(tracked.map(countervaluePairId))
    const missing = currencies
      .map(from => ({ from, to, startDate }))
      .filter(pair => !known.has(countervaluePairId(pair)))
    if (missing.length > 0) dispatch(addExtraTrackingPairs(missing))
  }, [dispatch, currencies, to, tracked])
}

export function useExtraTrackingPair(currency: Currency, to: Currency): void {
  useExtraTrackingPairs(
    useMemo(() => [currency], [currency]),
    to,
  )
}
