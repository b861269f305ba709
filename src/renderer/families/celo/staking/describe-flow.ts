import type { StakingAnalytics } from '#renderer/screens/staking/dialog/staking-flow.ts'

/** `name` is that of the operation, such as "Lock". */
export const describeFlow = (name: string): StakingAnalytics => ({
  action: name.toLowerCase(),
  currency: 'celo',
  closed: `CloseModal${name}`,
  result: `${name} Celo Flow`,
})
