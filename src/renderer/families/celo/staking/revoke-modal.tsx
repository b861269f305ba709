import type { CeloVote } from '#coins/celo/account.ts'
import { getRevokableVotes } from '#coins/celo/staking/staking.ts'
import type { CeloTransaction } from '#coins/celo/transaction.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { PositionAmountFields } from '#renderer/screens/staking/fields/position-amount-fields.tsx'
import type { VoteParams } from '../modals.ts'
import { describeFlow } from './describe-flow.ts'
import { useValidatorGroups } from './use-validator-groups.tsx'

/** CELO that has voted stays locked, and can vote for others or be unlocked. */
export default function CeloRevokeModal({ account, source, vote }: VoteParams) {
  const { describe } = useValidatorGroups(account)
  const first = vote ?? getRevokableVotes(account)[0]
  return (
    <StakingDialog<CeloTransaction>
      name="MODAL_CELO_REVOKE"
      account={account}
      source={source}
      analytics={describeFlow('Revoke')}
      texts="celo.revoke"
      start={{ mode: 'revoke', ...(first && aimAt(first)) }}
      getValidatorName={({ recipient }) => describe(recipient).name}
      retryAt="connectDevice"
      steps={[{ id: 'vote', component: VoteStep, fields: ['amount'] }]}
    />
  )
}

const aimAt = ({ validatorGroup, index, amount }: CeloVote): Partial<CeloTransaction> => ({
  recipient: validatorGroup,
  index,
  amount,
})

function VoteStep(props: StakingStepProps<CeloTransaction>) {
  const { account, transaction } = props
  const { describe } = useValidatorGroups(account)
  // Of each group there is one: its pending votes have to go before the active ones.
  const votes = getRevokableVotes(account)
  return (
    <PositionAmountFields
      {...props}
      positions={votes.map(({ validatorGroup, amount }) => ({
        id: validatorGroup,
        ...describe(validatorGroup),
        amount,
      }))}
      chosen={transaction.recipient}
      toFields={({ id }, amount) => {
        const vote = votes.find(({ validatorGroup }) => validatorGroup === id)
        return vote ? { ...aimAt(vote), amount } : {}
      }}
    />
  )
}
