import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { BalanceColumns } from '#renderer/screens/staking/positions/balance-columns.tsx'

/** What is staked stays free. */
export default function StakingBalances({ account }: { account: AccountLike }) {
  const { t } = useTranslation()
  if (account.type !== 'Account' || !account.stakingResources?.delegations.length) return null
  const { delegatedBalance, pendingRewardsBalance } = account.stakingResources
  const texts = 'hedera.account.balanceFooter'
  return (
    <BalanceColumns
      account={account}
      columns={[
        {
          label: t('account.delegatedAssets'),
          tooltip: t(`${texts}.delegated.tooltip`),
          value: delegatedBalance,
        },
        {
          label: t('account.claimableRewards'),
          tooltip: t(`${texts}.claimable.tooltip`),
          value: pendingRewardsBalance,
        },
      ]}
    />
  )
}
