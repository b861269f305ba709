import type { NearTransaction } from '#coins/near/transaction.ts'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import type { TakeBackParams } from '../modals.ts'
import { PoolAmountFields, TakeBackDialog } from './take-back-dialog.tsx'

const analytics = {
  action: 'withdrawing',
  start: 'Withdrawing Flow',
  result: 'Withdraw NEAR Flow',
  closed: 'CloseModalWithdrawing',
}

export default function NearWithdrawModal(params: TakeBackParams) {
  return <TakeBackDialog {...params} mode="withdraw" analytics={analytics} step={AmountStep} />
}

const AmountStep = (props: StakingStepProps<NearTransaction>) => (
  <PoolAmountFields {...props} page="WithdrawingFlowModal" />
)
