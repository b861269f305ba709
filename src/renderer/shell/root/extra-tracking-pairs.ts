import { useEffect } from 'react'
import type { TrackedPair } from '#core/countervalues/tracked-pairs.ts'
import type { Currency } from '#core/currencies/currency.ts'
import {
  addExtraTrackingPairs,
  extraTrackingPairsSelector,
} from '../store/slices/extra-tracking.slice.ts'
import { useAppDispatch, useAppSelector } from '../store/use-store.ts'

/** Rates that a screen needs besides those of the user's accounts. They stay for the run. */
export function useExtraTrackingPair(from: Currency, to: Currency): void {
  const dispatch = useAppDispatch()
  useEffect(() => {
    dispatch(addExtraTrackingPairs([{ from, to, startDate: new Date() }]))
  }, [dispatch, from, to])
}

export function useExtraTrackingPairs(): TrackedPair[] {
  return useAppSelector(extraTrackingPairsSelector)
}
