import type { SuiTransaction } from '#coins/sui/transaction.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { PositionAmountFields } from '#renderer/screens/staking/fields/position-amount-fields.tsx'
import type { UnstakeParams } from '../modals.ts'
import { useSuiValidators } from './use-sui-validators.tsx'

export default function SuiUnstakeModal({ account, stakedSuiId, amount }: UnstakeParams) {
  return (
    <StakingDialog<SuiTransaction>
      name="MODAL_SUI_UNSTAKE"
      account={account}
      analytics={{
        action: 'unstaking',
        currency: 'sui',
        closed: 'CloseModalUnstaking',
        start: 'Unstaking Flow',
        result: 'Unstake Sui Flow',
      }}
      texts="sui.unstake.flow"
      start={{ mode: 'undelegate', stakedSuiId, amount, useAllAmount: true }}
      steps={[{ id: 'amount', component: AmountStep, fields: ['amount'] }]}
      retryAt="connectDevice"
    />
  )
}

function AmountStep(props: StakingStepProps<SuiTransaction>) {
  const { account, transaction } = props
  const { nameOf, iconOf } = useSuiValidators(account)
  const positions = (account.stakingResources?.delegations ?? []).map(
    ({ positionId = '', validatorAddress, amount }) => ({
      id: positionId,
      name: nameOf(validatorAddress),
      icon: iconOf(validatorAddress),
      amount,
    }),
  )
  return (
    <PositionAmountFields
      {...props}
      positions={positions}
      chosen={transaction.stakedSuiId}
      testId="sui-unstake"
      toFields={({ id, amount: all }, amount) => ({
        stakedSuiId: id,
        amount,
        useAllAmount: amount.eq(all),
      })}
    />
  )
}
