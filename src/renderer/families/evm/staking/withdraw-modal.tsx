import type { EvmTransaction } from '#coins/evm/transaction.ts'
import { Amount } from '#renderer/screens/classic-send/summary/send-summary-step.tsx'
import { SummaryRow } from '#renderer/screens/classic-send/summary/summary-row.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { getValidatorName } from '#renderer/screens/staking/fields/delegations.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import type { WithdrawParams } from '../modals.ts'
import { aimAt, describeFlow } from './stakes.ts'

export default function WithdrawModal(params: WithdrawParams) {
  const { account, source, validatorAddress, validatorId, amount, withdrawId } = params
  return (
    <StakingDialog<EvmTransaction>
      name="MODAL_EVM_WITHDRAW"
      account={account}
      source={source}
      analytics={describeFlow(account, 'withdraw', 'CloseModalWithdraw')}
      texts="ethereum.evmStaking.withdraw.flow"
      start={{
        ...aimAt(account, 'withdraw', { validatorAddress, ...(validatorId && { validatorId }) }),
        amount,
        ...(withdrawId !== undefined && { withdrawId: String(withdrawId) }),
      }}
      steps={[{ id: 'withdraw', component: WithdrawStep }]}
    />
  )
}

function WithdrawStep({ account, transaction, text }: StakingStepProps<EvmTransaction>) {
  const { amount, valAddress = '', valId } = transaction
  const unit = useAccountUnit(account)
  const unbonding = account.stakingResources?.unbondings.find(
    ({ validatorAddress }) => validatorAddress === valAddress,
  )
  const validator = unbonding ?? {
    validatorAddress: valAddress,
    ...(valId && { validatorId: valId }),
  }
  return (
    <>
      <p className="body-2 text-muted">{text('steps.withdraw.description')}</p>
      <SummaryRow label={text('steps.amount.fields.amount')}>
        <Amount amount={amount} unit={unit} currency={account.currency} />
      </SummaryRow>
      <SummaryRow label={text('steps.amount.fields.validator')}>
        {getValidatorName(validator)}
      </SummaryRow>
    </>
  )
}
