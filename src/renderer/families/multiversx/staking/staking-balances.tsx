import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { BalanceColumns } from '#renderer/screens/staking/positions/balance-columns.tsx'

const UNBONDING_DAYS = 10

/** How the balance parts, once some of it is staked. */
export default function StakingBalances({ account }: { account: AccountLike }) {
  const { t } = useTranslation()
  if (account.type !== 'Account' || account.balance.eq(account.spendableBalance)) return null
  const { delegatedBalance, pendingRewardsBalance, unbondingBalance } =
    account.stakingResources ?? {}
  if (!delegatedBalance || !pendingRewardsBalance || !unbondingBalance) return null
  return (
    <BalanceColumns
      account={account}
      delegated={delegatedBalance}
      columns={[
        {
          label: t('account.claimableRewards'),
          tooltip: t('account.claimableRewardsTooltip'),
          value: pendingRewardsBalance,
          isOptional: true,
        },
        {
          label: t('account.undelegating'),
          tooltip: t('account.undelegatingTooltip', { count: UNBONDING_DAYS }),
          value: unbondingBalance,
          isOptional: true,
        },
      ]}
    />
  )
}
