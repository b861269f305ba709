import type { CardanoAccount } from '#coins/cardano/account.ts'
import type { CardanoTransaction } from '#coins/cardano/transaction.ts'
import type { Account } from '#core/model/account.ts'
import { Box } from '#design/older/layout/box.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { StakeNotes } from './stake-notes.tsx'

type Props = { account: Account; source?: string | undefined }

/** Delegates to the same pool again, only for the vote that goes with it. */
export default function CardanoVoteModal({ account, source }: Props) {
  const { cardanoResources }: CardanoAccount = account
  const { poolId, name } = cardanoResources?.delegation ?? {}
  return (
    <StakingDialog<CardanoTransaction>
      name="MODAL_CARDANO_VOTE"
      account={account}
      source={source}
      analytics={{
        action: 'vote',
        currency: 'cardano',
        closed: 'CloseModalDelegation',
        start: 'Vote Flow',
        result: 'Vote Cardano Flow',
      }}
      texts="cardano.vote.flow"
      start={{ mode: 'delegate', ...(poolId && { poolId }) }}
      steps={[{ id: 'summary', component: SummaryStep }]}
      getValidatorName={() => name ?? poolId}
    />
  )
}

const SummaryStep = ({ account, transaction, text }: StakingStepProps<CardanoTransaction>) => (
  <Box gap={16}>
    <p className="body-2 text-base">{text('steps.summary.text')}</p>
    <StakeNotes account={account} transaction={transaction} />
  </Box>
)
