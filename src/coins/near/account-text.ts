import type { Account } from '#core/model/account.ts'
import { getNearAccountPositions, getNearBalanceSummary } from './account.ts'

/** For logs, in yoctoNEAR. */
export function formatAccountSpecifics(account: Account): string {
  if (!account.stakingPositions) throw new Error('near account expected')
  const summary = getNearBalanceSummary(account)
  const positions = getNearAccountPositions(account).map(
    ({ validatorId, staked, pending, available }) =>
      `        Validator ID: ${validatorId} | Staked: ${staked.toFixed()} | Pending Release: ${pending.toFixed()} | Available: ${available.toFixed()}`,
  )
  return [
    ' ',
    `    Full Balance: ${account.balance.toFixed()}`,
    `    Staked Balance: ${summary.stakedBalance.toFixed()}`,
    `    Pending Balance: ${summary.pendingBalance.toFixed()}`,
    `    Withdrawable Balance: ${summary.availableBalance.toFixed()}`,
    `    Storage Usage Balance: ${summary.storageUsageBalance.toFixed()}`,
    ...(positions.length > 0 ? ['    Staking Positions:', ...positions] : []),
  ].join('\n')
}
