import type { StakingPosition } from '#core/model/staking.ts'

/** A cycle takes some two weeks. */
export const DAYS_IN_CYCLE = 14
export const STACKS_MIN_STAKING_CYCLES = 1
export const STACKS_MAX_STAKING_CYCLES = 96

export const isValidNumCycles = (value: unknown): value is number =>
  Number.isInteger(value) &&
  Number(value) >= STACKS_MIN_STAKING_CYCLES &&
  Number(value) <= STACKS_MAX_STAKING_CYCLES

export function parseNumCycles(text: string): number | undefined {
  const digits = text.trim()
  return /^\d+$/.test(digits) ? Number(digits) : undefined
}

/** The cycle at whose start the coins are free again. */
export function getStakingEndCycle({
  details = {},
}: Pick<StakingPosition, 'details'>): number | undefined {
  const { firstRewardCycle, numCycles } = details
  return typeof firstRewardCycle === 'number' && typeof numCycles === 'number'
    ? firstRewardCycle + numCycles
    : undefined
}
