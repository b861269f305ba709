import type { StakingAnalytics } from '#renderer/screens/staking/dialog/staking-flow.ts'

/** How events name the dialogs. */
export const describeFlow = (
  name: 'Bond' | 'Unbond' | 'Rebond' | 'Nomination' | 'SimpleOperation',
  isStake = false,
): StakingAnalytics => ({
  action: name.toLowerCase(),
  currency: 'dot',
  closed: `CloseModal${name}`,
  isStake,
  start: `${name} Flow`,
  result: `${name} Flow`,
})
