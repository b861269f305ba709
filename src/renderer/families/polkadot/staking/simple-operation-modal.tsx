import type { PolkadotTransaction } from '#coins/polkadot/transaction.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import type { PolkadotParams, SimpleMode } from '../modals.ts'
import { describeFlow } from './describe-flow.ts'

type Props = PolkadotParams & { mode: SimpleMode }

export default function PolkadotSimpleOperationModal({ account, source, mode }: Props) {
  return (
    <StakingDialog<PolkadotTransaction>
      name="MODAL_POLKADOT_SIMPLE_OPERATION"
      account={account}
      source={source}
      analytics={describeFlow('SimpleOperation')}
      texts={`polkadot.simpleOperation.modes.${mode}`}
      start={{ mode }}
      retryAt="connectDevice"
      steps={[{ id: 'summary', component: SummaryStep }]}
      opensAccount
    />
  )
}

const SummaryStep = ({ text }: StakingStepProps<PolkadotTransaction>) => (
  <p className="body-2 text-muted">{text('steps.summary.description')}</p>
)
