import type { CardanoTransaction } from '#coins/cardano/transaction.ts'
import type { Account } from '#core/model/account.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { StakeNotes } from './stake-notes.tsx'

type Props = { account: Account; source?: string | undefined }

export default function CardanoUndelegateModal({ account, source }: Props) {
  return (
    <StakingDialog<CardanoTransaction>
      name="MODAL_CARDANO_UNDELEGATE"
      account={account}
      source={source}
      analytics={{
        action: 'undelegation',
        currency: 'cardano',
        closed: 'CloseModalDelegation',
        start: 'Undelegation Flow',
        result: 'Undelegate Cardano Flow',
      }}
      texts="cardano.unDelegation.flow"
      start={{ mode: 'undelegate' }}
      steps={[{ id: 'summary', component: SummaryStep }]}
    />
  )
}

const SummaryStep = ({ account, transaction, text }: StakingStepProps<CardanoTransaction>) => (
  <div data-testid="modal-cardano-undelegate" className="flex flex-col gap-16">
    <p className="body-2 text-base">{text('steps.summary.text')}</p>
    <StakeNotes account={account} transaction={transaction} />
  </div>
)
