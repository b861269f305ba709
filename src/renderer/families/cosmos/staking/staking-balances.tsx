import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { BalanceColumns } from '#renderer/screens/staking/positions/balance-columns.tsx'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { isStakingOffered } from '../use-stake-actions.ts'
import { sumUsdc, usdcUnit } from './rewards.ts'
import { useUnbondingDays } from './use-unbonding-days.ts'

/** How the balance parts into what is free, staked and on its way back. */
export default function StakingBalances({ account }: { account: AccountLike }) {
  if (account.type !== 'Account' || !account.stakingResources) return null
  return <Balances account={account} />
}

function Balances({ account }: { account: Account }) {
  const { t } = useTranslation()
  const write = useAmountWriter()
  const count = useUnbondingDays(account)
  const { currency, stakingResources } = account
  const claimable = {
    label: t('account.claimableRewards'),
    tooltip: t('account.claimableRewardsTooltip'),
    value: write(usdcUnit, sumUsdc(account)),
  }
  const rewards = currency.id === 'dydx' ? [claimable] : []
  if (!stakingResources || !isStakingOffered(currency.id)) {
    return <BalanceColumns account={account} columns={rewards} />
  }
  return (
    <BalanceColumns
      account={account}
      delegated={stakingResources.delegatedBalance}
      columns={[
        ...rewards,
        {
          label: t('account.undelegating'),
          tooltip: t('account.undelegatingTooltip', { count }),
          value: stakingResources.unbondingBalance,
          isOptional: true,
        },
      ]}
    />
  )
}
