import type { PolkadotTransaction } from '#coins/polkadot/transaction.ts'
import { Box } from '#design/older/layout/box.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { StakeAmountField } from '#renderer/screens/staking/fields/stake-amount-field.tsx'
import type { PolkadotParams } from '../modals.ts'
import { describeFlow } from './describe-flow.ts'

export default function PolkadotRebondModal({ account, source }: PolkadotParams) {
  return (
    <StakingDialog<PolkadotTransaction>
      name="MODAL_POLKADOT_REBOND"
      account={account}
      source={source}
      analytics={describeFlow('Rebond')}
      texts="polkadot.rebond"
      start={{ mode: 'rebond' }}
      steps={[{ id: 'amount', component: AmountStep, fields: ['amount'] }]}
      opensAccount
    />
  )
}

const AmountStep = (props: StakingStepProps<PolkadotTransaction>) => (
  <Box gap={16}>
    <StakeAmountField {...props} autoFocus label={props.text('steps.amount.amountLabel')} />
    <p className="body-3 text-muted">{props.text('steps.amount.note')}</p>
  </Box>
)
