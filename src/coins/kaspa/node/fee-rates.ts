import { BigNumber } from '#core/amounts/big-number.ts'
import { fetchFeeEstimate } from './indexer.ts'

export type FeePreset = {
  label: 'slow' | 'medium' | 'fast'
  /** Sompi for one gram of mass. */
  amount: BigNumber
  estimatedSeconds?: number
}

/** The slowest first. */
export async function fetchFeePresets(): Promise<FeePreset[]> {
  const { priorityBucket, normalBuckets, lowBuckets } = await fetchFeeEstimate()
  const levels = [
    ['slow', lowBuckets[0]],
    ['medium', normalBuckets[0]],
    ['fast', priorityBucket],
  ] as const
  return levels.map(([label, { feerate, estimatedSeconds } = {}]) => ({
    label,
    amount: new BigNumber(feerate || 1),
    ...(estimatedSeconds !== undefined && { estimatedSeconds }),
  }))
}
