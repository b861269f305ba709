import type { CardanoAccount } from '#coins/cardano/account.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { BalanceColumns } from '#renderer/screens/staking/positions/balance-columns.tsx'

/** What of the balance can be sent, where that is not all of it. */
export default function StakingBalances({ account }: { account: AccountLike }) {
  const { t } = useTranslation()
  if (account.type !== 'Account' || account.spendableBalance.eq(account.balance)) return null
  const { cardanoResources }: CardanoAccount = account
  const rewards = cardanoResources?.delegation?.rewards ?? new BigNumber(0)
  const besideTokens = account.balance.minus(account.spendableBalance).minus(rewards)
  const column = (name: string, value: BigNumber) => ({
    label: t(`cardano.balances.${name}`),
    tooltip: t(`cardano.balances.${name}Tooltip`),
    value,
    isOptional: true,
  })
  return (
    <BalanceColumns
      account={account}
      columns={[column('rewards', rewards), column('besideTokens', besideTokens)]}
    />
  )
}
