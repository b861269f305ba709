import type { AptosAccount } from '#coins/aptos/account.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { BalanceColumns } from '#renderer/screens/staking/positions/balance-columns.tsx'

/** How the balance parts, once something is staked. */
export default function StakingBalances({ account }: { account: AccountLike }) {
  const { t } = useTranslation()
  const { aptosResources: resources } = account as AptosAccount
  if (!resources?.stakingPositions.length) return null
  const column = (name: string, value = account.balance) => ({
    label: t(`aptos.balances.${name}`),
    tooltip: t(`aptos.balances.${name}Tooltip`),
    value,
  })
  return (
    <BalanceColumns
      account={account}
      delegated={resources.activeBalance}
      columns={[
        { ...column('pending', resources.pendingInactiveBalance), isOptional: true },
        { ...column('withdrawable', resources.inactiveBalance), isOptional: true },
      ]}
    />
  )
}
