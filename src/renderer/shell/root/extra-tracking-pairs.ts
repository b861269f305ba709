import { useEffect, useSyncExternalStore } from 'react'
import { countervaluePairId } from '#core/countervalues/rates.ts'
import type { TrackedPair } from '#core/countervalues/tracked-pairs.ts'
import type { Currency } from '#core/currencies/currency.ts'

let pairs: TrackedPair[] = []
const listeners = new Set<() => void>()

/** Rates that a screen needs besides those of the user's accounts. They stay for the run. */
export function useExtraTrackingPair(from: Currency, to: Currency): void {
  useEffect(() => {
    const pair = { from, to, startDate: new Date() }
    const id = countervaluePairId(pair)
    if (pairs.some(known => countervaluePairId(known) === id)) return
    pairs = [...pairs, pair]
    for (const listener of listeners) listener()
  }, [from, to])
}

export function useExtraTrackingPairs(): TrackedPair[] {
  return useSyncExternalStore(subscribe, () => pairs)
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}
