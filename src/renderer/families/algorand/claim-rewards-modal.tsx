import { getAlgorandResources } from '#coins/algorand/account.ts'
import type { AlgorandTransaction } from '#coins/algorand/transaction.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import type { Account } from '#core/model/account.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'

type Props = { account: Account; source?: string | undefined }

export default function AlgorandClaimRewardsModal({ account, source }: Props) {
  return (
    <StakingDialog<AlgorandTransaction>
      name="MODAL_ALGORAND_CLAIM_REWARDS"
      account={account}
      source={source}
      analytics={{
        action: 'claim rewards',
        currency: 'algorand',
        closed: 'CloseModalClaimRewards',
        start: 'Claim Rewards Algorand Flow',
        result: 'Claim Rewards Algorand Flow',
      }}
      texts="algorand.claimRewards.flow"
      start={{ mode: 'claimReward' }}
      steps={[{ id: 'rewards', component: RewardsStep }]}
    />
  )
}

/** When there are none, the status says so. */
function RewardsStep({ account, text }: StakingStepProps<AlgorandTransaction>) {
  const unit = useAccountUnit(account)
  const locale = useDisplayLocale()
  const { rewards } = getAlgorandResources(account) ?? {}
  if (!rewards?.gt(0)) return null
  return (
    <>
      <p className="text-center heading-3-semi-bold text-base">
        {formatCurrencyUnit(unit, rewards, { showCode: true, disableRounding: true, locale })}
      </p>
      <p className="mt-16 text-center body-2 text-muted">{text('steps.rewards.description')}</p>
    </>
  )
}
