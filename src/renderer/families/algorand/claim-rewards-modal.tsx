import { getAlgorandResources } from '#coins/algorand/account.ts'
import type { AlgorandTransaction } from '#coins/algorand/transaction.ts'
import type { Account } from '#core/model/account.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { RewardSum } from '#renderer/screens/staking/fields/reward-sum.tsx'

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

const RewardsStep = (props: StakingStepProps<AlgorandTransaction>) => (
  <RewardSum {...props} rewards={getAlgorandResources(props.account)?.rewards} />
)
