import { getActivatableVotes } from '#coins/celo/staking/staking.ts'
import type { CeloTransaction } from '#coins/celo/transaction.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { PositionSelect } from '#renderer/screens/staking/fields/position-select.tsx'
import type { VoteParams } from '../modals.ts'
import { describeFlow } from './describe-flow.ts'
import { useValidatorGroups } from './use-validator-groups.tsx'

/** A vote counts, and earns rewards, from the day after its own. */
export default function CeloActivateModal({ account, source, vote }: VoteParams) {
  const { describe } = useValidatorGroups(account)
  const { validatorGroup = '' } = vote ?? getActivatableVotes(account)[0] ?? {}
  return (
    <StakingDialog<CeloTransaction>
      name="MODAL_CELO_ACTIVATE"
      account={account}
      source={source}
      analytics={describeFlow('Activate')}
      texts="celo.activate"
      start={{ mode: 'activate', recipient: validatorGroup }}
      getValidatorName={({ recipient }) => describe(recipient).name}
      steps={[{ id: 'vote', component: VoteStep }]}
    />
  )
}

function VoteStep({ account, transaction, text, patch }: StakingStepProps<CeloTransaction>) {
  const { describe } = useValidatorGroups(account)
  return (
    <>
      <p className="mb-16 body-2 text-muted">{text('steps.vote.description')}</p>
      <PositionSelect
        account={account}
        label={text('steps.amount.fields.validator')}
        positions={getActivatableVotes(account).map(({ validatorGroup, amount }) => ({
          id: validatorGroup,
          ...describe(validatorGroup),
          amount,
        }))}
        chosen={transaction.recipient}
        onChoose={({ id }) => patch({ recipient: id })}
      />
    </>
  )
}
