import type { Intent } from '#core/model/coin-api.ts'

export type PolkadotData = {
  type: 'polkadot'
  /** Nothing was bonded before. */
  isFirstBond: boolean
  validators: string[]
  rewardDestination: string | null
  numSlashingSpans: number
  era: string | null
}

export type PolkadotIntent = Intent<PolkadotData | { type: string }>

export function getPolkadotData({ data }: Pick<PolkadotIntent, 'data'>): PolkadotData {
  if (data && 'isFirstBond' in data) return data
  const nothing = { validators: [], rewardDestination: null, numSlashingSpans: 0, era: null }
  return { type: 'polkadot', isFirstBond: true, ...nothing }
}
