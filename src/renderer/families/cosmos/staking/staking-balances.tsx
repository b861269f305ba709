import { getCurrencyConfigForIdSafe } from '#core/config/currency-config.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { BalanceColumns } from '#renderer/screens/staking/positions/balance-columns.tsx'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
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
  const timelockInDays = useUnbondingDays(account)
  const { currency, stakingResources } = account
  const claimable = {
    label: t('account.claimableRewards'),
    tooltip: t('account.claimableRewardsTooltip'),
    value: write(usdcUnit, sumUsdc(account)),
  }
  const isDisabled = !!getCurrencyConfigForIdSafe(currency.id)?.disableDelegation
  if (isDisabled || !stakingResources) return <BalanceColumns account={account} />
  return (
    <BalanceColumns
      account={account}
      delegated={stakingResources.delegatedBalance}
      columns={[
        ...(currency.id === 'dydx' ? [claimable] : []),
        {
          label: t('account.undelegating'),
          tooltip: t('account.undelegatingTooltip', { timelockInDays }),
          value: stakingResources.unbondingBalance,
          isOptional: true,
        },
      ]}
    />
  )
}
