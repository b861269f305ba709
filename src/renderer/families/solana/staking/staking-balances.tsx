import { getSortedPositions } from '#coins/solana/staking/positions.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { BalanceColumns } from '#renderer/screens/staking/positions/balance-columns.tsx'

/** How the balance parts. */
export default function StakingBalances({ account }: { account: AccountLike }) {
  const { t } = useTranslation()
  if (account.type !== 'Account') return null
  const positions = getSortedPositions(account.stakingResources)
  const sum = (name: 'amount' | 'inactiveAmount' | 'withdrawableAmount') =>
    BigNumber.sum(0, ...positions.map(position => position[name] ?? 0))
  return (
    <BalanceColumns
      disableRounding
      account={account}
      columns={[
        {
          label: t('account.delegatedAssets'),
          tooltip: t('solana.delegation.delegatedInfoTooltip'),
          value: sum('amount'),
        },
        {
          label: t('solana.delegation.inactiveStakeTitle'),
          tooltip: t('solana.delegation.inactiveStakeTooltip'),
          value: sum('inactiveAmount'),
          isOptional: true,
        },
        {
          label: t('solana.delegation.withdrawableTitle'),
          tooltip: t('solana.delegation.withdrawableInfoTooltip'),
          value: sum('withdrawableAmount'),
          isOptional: true,
        },
      ]}
    />
  )
}
