import type { HederaTransaction } from '#coins/hedera/transaction.ts'
import type { Account } from '#core/model/account.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { getValidatorName, listDelegations } from '#renderer/screens/staking/fields/delegations.ts'
import { RewardSum } from '#renderer/screens/staking/fields/reward-sum.tsx'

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

const RewardsStep = (props: StakingStepProps<HederaTransaction>) => (
  <RewardSum {...props} rewards={props.account.stakingResources?.pendingRewardsBalance} />
)
