import { getNearBalanceSummary } from '#coins/near/account.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { BalanceColumns } from '#renderer/screens/staking/positions/balance-columns.tsx'

/** How the balance parts, once some of it is bound. */
export default function StakingBalances({ account }: { account: AccountLike }) {
  const { t } = useTranslation()
  if (account.type !== 'Account' || account.balance.eq(account.spendableBalance)) return null
  const summary = getNearBalanceSummary(account)
  const column = (name: string, value: typeof account.balance) => ({
    label: t(`near.balances.${name}`),
    tooltip: t(`near.balances.${name}Tooltip`),
    value,
    isOptional: true,
  })
  return (
    <BalanceColumns
      account={account}
      delegated={summary.stakedBalance}
      columns={[
        column('pending', summary.pendingBalance),
        column('withdrawable', summary.availableBalance),
        column('storage', summary.storageUsageBalance),
      ]}
    />
  )
}
