import type { PolkadotTransaction } from '#coins/polkadot/transaction.ts'
import { Box } from '#design/older/layout/box.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { StakeAmountField } from '#renderer/screens/staking/fields/stake-amount-field.tsx'
import type { PolkadotParams } from '../modals.ts'
import { describeFlow } from './describe-flow.ts'
import { useStakingRules } from './use-staking-rules.ts'

export default function PolkadotUnbondModal({ account, source }: PolkadotParams) {
  return (
    <StakingDialog<PolkadotTransaction>
      name="MODAL_POLKADOT_UNBOND"
      account={account}
      source={source}
      analytics={describeFlow('Unbond')}
      texts="polkadot.unbond"
      start={{ mode: 'unbond' }}
      steps={[{ id: 'amount', component: AmountStep, fields: ['amount'] }]}
      opensAccount
    />
  )
}

function AmountStep(props: StakingStepProps<PolkadotTransaction>) {
  const { account, text } = props
  const { unbondingDays: count } = useStakingRules(account.currency.id) ?? {}
  return (
    <Box gap={16}>
      <StakeAmountField {...props} autoFocus label={text('steps.amount.amountLabel')} />
      {count && <p className="body-3 text-muted">{text('steps.amount.note', { count })}</p>}
    </Box>
  )
}
