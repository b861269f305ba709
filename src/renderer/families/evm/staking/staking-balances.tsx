import { hasStakingResources } from '#core/accounts/staking-resources.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import type { Account, AccountLike } from '#core/model/account.ts'
import { useAccountSyncState } from '#core/sync/use-bridge-sync.ts'
import { SkeletonBar } from '#design/older/text-pieces/placeholders.tsx'
import { BalanceColumns } from '#renderer/screens/staking/positions/balance-columns.tsx'
import { getStakingChain } from './stakes.ts'

/** How the balance parts, on chains where the wallet itself stakes. */
export default function StakingBalances({ account }: { account: AccountLike }) {
  const { enabled, params } = useFeature('evmNativeStaking')
  if (account.type !== 'Account' || !enabled) return null
  if (!params?.supportedCurrencyIds?.includes(account.currency.id)) return null
  return <Balances account={account} />
}

function Balances({ account }: { account: Account }) {
  const { t } = useTranslation()
  const { pending } = useAccountSyncState({ accountId: account.id })
  if (!hasStakingResources(account))
    return pending ? (
      <div className="flex gap-40 body-3 text-muted">
        {['availableBalance', 'delegatedAssets'].map(name => (
          <div key={name} className="flex flex-col gap-8">
            {t(`account.${name}`)}
            <SkeletonBar width={80} height={14} />
          </div>
        ))}
      </div>
    ) : null

  const { delegatedBalance, unbondingBalance } = account.stakingResources
  const count = getStakingChain(account.currency)?.unbondingDays
  return (
    <BalanceColumns
      account={account}
      delegated={delegatedBalance}
      columns={[
        {
          label: t('account.undelegating'),
          tooltip: t('account.undelegatingTooltip', { count }),
          value: unbondingBalance,
          isOptional: true,
        },
      ]}
    />
  )
}
