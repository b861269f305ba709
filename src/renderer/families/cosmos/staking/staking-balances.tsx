import { getCurrencyConfigForIdSafe } from '#core/config/currency-config.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { BalanceColumns } from '#renderer/screens/staking/positions/balance-columns.tsx'
import { sumUsdc, usdcUnit } from './rewards.ts'
import { useUnbondingDays } from './use-unbonding-days.ts'

type Props = { account: AccountLike; discreetMode?: boolean }

/** How the balance parts into what is free, staked and on its way back. */
export default function StakingBalances({ account, discreetMode }: Props) {
  if (account.type !== 'Account' || !account.stakingResources) return null
  return <Balances account={account} discreet={discreetMode ?? false} />
}

function Balances({ account, discreet }: { account: Account; discreet: boolean }) {
  const { t } = useTranslation()
  const locale = useDisplayLocale()
  const timelockInDays = useUnbondingDays(account)
  const { currency, stakingResources } = account
  const dollars = formatCurrencyUnit(usdcUnit, sumUsdc(account), {
    showCode: true,
    locale,
    discreet,
  })
  const claimable = {
    label: t('account.claimableRewards'),
    tooltip: t('account.claimableRewardsTooltip'),
    value: dollars,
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
