import type { FeatureFlag, FeatureParams } from '#core/feature-flags/feature-flag.ts'

export type CoinObservabilityConfig = {
  /** Calls of a sync are recorded too, not only those that lead to a transaction. */
  includeSyncPath: boolean
  /** Share of the runs that record successful calls of a sync, 0 to 1. */
  syncPathSampleRate: number
  /** Failures of one kind that are recorded in an hour. */
  maxFailuresPerKey: number
}

let getConfig: (() => CoinObservabilityConfig | null) | undefined

export function setCoinObservabilityConfigGetter(getter: typeof getConfig): void {
  getConfig = getter
}

/** Null while nothing may be recorded. */
export function getCoinObservabilityConfig(): CoinObservabilityConfig | null {
  return getConfig?.() ?? null
}

type Permissions = {
  consentGranted: boolean
  datadogEnabled: boolean
  coinObservability: FeatureFlag<FeatureParams<'coinObservability'>> | undefined
}

export function resolveCoinObservabilityConfig({
  consentGranted,
  datadogEnabled,
  coinObservability,
}: Permissions): CoinObservabilityConfig | null {
  if (!consentGranted || !datadogEnabled || !coinObservability?.enabled) return null
  const {
    includeSyncPath = true,
    syncPathSampleRate = 0.1,
    maxFailuresPerKey = 5,
  } = coinObservability.params ?? {}
  return { includeSyncPath, syncPathSampleRate, maxFailuresPerKey }
}
