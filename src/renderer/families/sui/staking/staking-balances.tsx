import type { AccountLike } from '#core/model/account.ts'
import { BalanceColumns } from '#renderer/screens/staking/positions/balance-columns.tsx'

/** What is staked is no part of the balance, so it stands below. */
export default function StakingBalances({ account }: { account: AccountLike }) {
  if (account.type !== 'Account' || !account.stakingResources?.delegations.length) return null
  return <BalanceColumns account={account} delegated={account.stakingResources.delegatedBalance} />
}
