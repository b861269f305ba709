import type { CoinModuleCallEvent } from '#core/observability/coin-module-calls.ts'
import type { CoinObservabilityConfig } from '#core/observability/observability-config.ts'

/** Calls on the way of a transaction. All others belong to a sync. */
const TRANSACTION_PATH_METHODS = [
  'craftTransaction',
  'craftRawTransaction',
  'estimateFees',
  'combine',
  'broadcast',
  'validateIntent',
]

const HOUR = 3_600_000

type Surroundings = { random?: () => number; clock?: () => number }

/** Decides which calls are recorded: every transaction, a share of the syncs, few equal failures. */
export function createCoinModuleCallSampler(
  getConfig: () => CoinObservabilityConfig | null,
  { random = Math.random, clock = Date.now }: Surroundings = {},
): (event: CoinModuleCallEvent) => boolean {
  const failures = new Map<string, { count: number; windowStart: number }>()
  let draw: number | undefined

  return ({ network, method, status, errorName = '' }) => {
    const config = getConfig()
    if (!config) return false
    const isOnTransactionPath = TRANSACTION_PATH_METHODS.includes(method)
    if (!config.includeSyncPath && !isOnTransactionPath) return false
    if (status === 'success') {
      if (isOnTransactionPath) return true
      // One draw a run: it is recorded as a whole or not at all.
      draw ??= random()
      return draw < config.syncPathSampleRate
    }
    const key = `${network}/${method}/${errorName}`
    const now = clock()
    const known = failures.get(key)
    const window = known && now - known.windowStart < HOUR ? known : { count: 0, windowStart: now }
    window.count += 1
    failures.set(key, window)
    return window.count <= config.maxFailuresPerKey
  }
}
