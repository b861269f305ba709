import type { HederaTransaction } from '#coins/hedera/transaction.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import type { Account } from '#core/model/account.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { getValidatorName, listDelegations } from '#renderer/screens/staking/fields/delegations.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'

type Props = { account: Account; source?: string | undefined }

export default function HederaClaimRewardsModal({ account, source }: Props) {
  return (
    <StakingDialog<HederaTransaction>
      name="MODAL_HEDERA_CLAIM_REWARDS"
      account={account}
      source={source}
      analytics={{
        action: 'claim rewards',
        currency: 'hedera',
        closed: 'CloseModalClaimRewards',
        result: 'Claim Rewards Hedera Flow',
      }}
      texts="hedera.claimRewards.flow"
      start={{ mode: 'claimReward' }}
      getValidatorName={() => listDelegations(account).map(getValidatorName)[0]}
      steps={[{ id: 'rewards', component: RewardsStep }]}
    />
  )
}

/** When there are none, the status says so. */
function RewardsStep({ account, text }: StakingStepProps<HederaTransaction>) {
  const unit = useAccountUnit(account)
  const locale = useDisplayLocale()
  const reward = account.stakingResources?.pendingRewardsBalance
  if (!reward?.gt(0)) return null
  return (
    <>
      <p className="text-center heading-3-semi-bold text-base">
        {formatCurrencyUnit(unit, reward, { showCode: true, disableRounding: true, locale })}
      </p>
      <p className="mt-16 text-center body-2 text-muted">{text('steps.rewards.description')}</p>
    </>
  )
}
