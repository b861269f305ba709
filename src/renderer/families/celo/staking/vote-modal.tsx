import type { CeloTransaction } from '#coins/celo/transaction.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { ValidatorField } from '#renderer/screens/staking/fields/validator-field.tsx'
import type { CeloParams } from '../modals.ts'
import { AmountStep } from './amount-step.tsx'
import { describeFlow } from './describe-flow.ts'
import { useValidatorGroups } from './use-validator-groups.tsx'

/** Locked CELO earns rewards once it has voted. */
export default function CeloVoteModal({ account, source }: CeloParams) {
  const { describe } = useValidatorGroups(account)
  return (
    <StakingDialog<CeloTransaction>
      name="MODAL_CELO_VOTE"
      account={account}
      source={source}
      analytics={{ ...describeFlow('Vote'), isStake: true }}
      texts="celo.vote"
      start={{ mode: 'vote', recipient: '' }}
      getValidatorName={({ recipient }) => describe(recipient).name}
      retryAt="connectDevice"
      steps={[
        { id: 'validatorGroup', component: GroupStep, fields: ['recipient'] },
        { id: 'amount', component: AmountStep, fields: ['amount'] },
      ]}
    />
  )
}

function GroupStep({ account, transaction, text, patch }: StakingStepProps<CeloTransaction>) {
  const { groups, isLoading, error, describe } = useValidatorGroups(account)
  return (
    <ValidatorField
      isOpen
      account={account}
      validators={groups.map(({ address, votes }) => ({
        address,
        ...describe(address),
        stake: votes,
      }))}
      isLoading={isLoading}
      error={error}
      stakeLabel={text('steps.validatorGroup.totalVotes')}
      chosen={transaction.recipient}
      onChoose={({ address }) => patch({ recipient: address })}
    />
  )
}
