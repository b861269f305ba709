import type { AccountLike } from '#core/model/account.ts'
import { BalanceColumns } from '#renderer/screens/staking/positions/balance-columns.tsx'

export default function StakingBalances({ account }: { account: AccountLike }) {
  const [position] = account.type === 'Account' ? (account.stakingPositions ?? []) : []
  return position ? <BalanceColumns account={account} delegated={position.amount} /> : null
}
