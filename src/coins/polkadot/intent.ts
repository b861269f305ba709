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

export type PolkadotIntent = Intent<PolkadotData> & { data: PolkadotData }
