import { DAYS_IN_CYCLE, getStakingEndCycle } from '#coins/stacks/staking/cycles.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { StakingPosition } from '#core/model/staking.ts'

/** How long the coins stay locked at most, in words. */
export function useTimeLeft(position: StakingPosition | undefined): string {
  const { t } = useTranslation()
  const end = position && getStakingEndCycle(position)
  const cycle = Number(position?.details?.currentCycle)
  const cycles = end !== undefined && cycle ? Math.max(1, end - cycle) : 1
  return t('stacks.stake.weeks', { count: (cycles * DAYS_IN_CYCLE) / 7 })
}
