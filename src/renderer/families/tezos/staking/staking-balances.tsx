import { getTezosStakingInfo } from '#coins/tezos/account.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import type { AccountLike } from '#core/model/account.ts'
import {
  type BalanceColumn,
  BalanceColumns,
} from '#renderer/screens/staking/positions/balance-columns.tsx'

/** How the balance parts into what is free, staked and on its way back. */
export default function StakingBalances({ account }: { account: AccountLike }) {
  const { t } = useTranslation()
  const isStakingEnabled = useFeature('zvkTezosStaking').enabled
  if (account.type !== 'Account') return null
  const info = getTezosStakingInfo(account)
  const column = (name: string, value: BalanceColumn['value']): BalanceColumn => ({
    label: t(`tezos.account.${name}`),
    tooltip: t(`tezos.account.${name}Tooltip`),
    value,
    isOptional: true,
  })
  const staked = [
    column('stakedAssets', info.stakedBalance),
    column('pendingWithdrawable', info.unstakedBalance),
    column('withdrawableAssets', info.unstakedFinalizable),
  ]
  return (
    <BalanceColumns
      account={account}
      disableRounding
      columns={[
        ...(info.isDelegated ? [column('delegatedAssets', info.availableBalance)] : []),
        ...(isStakingEnabled ? staked : []),
      ]}
    />
  )
}
