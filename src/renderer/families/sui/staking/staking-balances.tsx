import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { BalanceColumns } from '#renderer/screens/staking/positions/balance-columns.tsx'

/** What is staked is no part of the balance, so it stands below. */
export default function StakingBalances({ account }: { account: AccountLike }) {
  const { t } = useTranslation()
  if (account.type !== 'Account' || !account.stakingResources?.delegations.length) return null
  return (
    <BalanceColumns
      account={account}
      columns={[
        {
          label: t('account.delegatedAssets'),
          tooltip: t('account.delegatedTooltip'),
          value: account.stakingResources.delegatedBalance,
        },
      ]}
    />
  )
}
