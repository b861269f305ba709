import type { CeloTransaction } from '#coins/celo/transaction.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import type { SimpleOperationParams } from '../modals.ts'
import { describeFlow } from './describe-flow.ts'

/** For an operation that asks for nothing. */
export default function CeloSimpleOperationModal({ account, source, mode }: SimpleOperationParams) {
  return (
    <StakingDialog<CeloTransaction>
      name="MODAL_CELO_SIMPLE_OPERATION"
      account={account}
      source={source}
      analytics={describeFlow('SimpleOperation')}
      texts={`celo.simpleOperation.modes.${mode}`}
      start={{ mode }}
      retryAt="connectDevice"
      steps={[{ id: 'summary', component: SummaryStep }]}
    />
  )
}

const SummaryStep = ({ text }: StakingStepProps<CeloTransaction>) => (
  <p className="body-2 text-muted">{text('steps.summary.description')}</p>
)
