import type { CeloAccount } from '#coins/celo/account.ts'
import { getWithdrawableBalance } from '#coins/celo/staking/staking.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { BalanceColumns } from '#renderer/screens/staking/positions/balance-columns.tsx'

/** How the balance parts into what is free, locked and on its way back. */
export default function StakingBalances({ account }: { account: AccountLike }) {
  const { t } = useTranslation()
  if (account.type !== 'Account') return null
  const { celoResources }: CeloAccount = account
  const withdrawable = getWithdrawableBalance(account)
  const unlocked = BigNumber.sum(
    0,
    ...(celoResources?.pendingWithdrawals ?? []).map(({ value }) => value),
  )
  const column = (name: string, value = new BigNumber(0)) => ({
    label: t(`celo.${name}Balance`),
    tooltip: t(`celo.${name}Tooltip`),
    value,
  })
  return (
    <BalanceColumns
      account={account}
      columns={[
        column('locked', celoResources?.lockedBalance),
        column('nonvotingLocked', celoResources?.nonvotingLockedBalance),
        column('withdrawable', withdrawable),
        {
          label: t('account.undelegating'),
          tooltip: t('account.undelegatingTooltip', { count: 3 }),
          value: unlocked.minus(withdrawable),
          isOptional: true,
        },
      ]}
    />
  )
}
