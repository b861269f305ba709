import type { CeloTransaction } from '#coins/celo/transaction.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { CeloParams } from '../modals.ts'
import { AmountStep } from './amount-step.tsx'
import { describeFlow } from './describe-flow.ts'

export default function CeloLockModal({ account, source }: CeloParams) {
  return (
    <StakingDialog<CeloTransaction>
      name="MODAL_CELO_LOCK"
      account={account}
      source={source}
      analytics={describeFlow('Lock')}
      texts="celo.lock"
      start={{ mode: 'lock' }}
      steps={[{ id: 'amount', component: AmountStep, fields: ['amount'] }]}
    />
  )
}
