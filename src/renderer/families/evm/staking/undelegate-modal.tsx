import type { EvmTransaction } from '#coins/evm/transaction.ts'
import type { Account } from '#core/model/account.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { findDelegation } from '#renderer/screens/staking/fields/delegations.ts'
import { PositionAmountFields } from '#renderer/screens/staking/fields/position-amount-fields.tsx'
import { AMOUNT_FIELDS, aimAt, describeFlow, getStakingChain, listUndelegatable } from './stakes.ts'

type Props = { account: Account; validatorAddress?: string; source?: string }

export default function UndelegateModal({ account, validatorAddress, source }: Props) {
  const delegation = findDelegation(account, validatorAddress)
  return (
    <StakingDialog<EvmTransaction>
      name="MODAL_EVM_UNDELEGATE"
      account={account}
      source={source}
      analytics={describeFlow(account, 'undelegation', 'CloseModalUndelegation')}
      texts="ethereum.evmStaking.undelegation.flow"
      start={{
        ...aimAt(account, 'undelegate', delegation ?? {}),
        ...(delegation && { amount: delegation.amount }),
      }}
      steps={[{ id: 'amount', component: UndelegateStep, fields: [...AMOUNT_FIELDS, 'unbonding'] }]}
    />
  )
}

function UndelegateStep(props: StakingStepProps<EvmTransaction>) {
  const { account, transaction, text } = props
  const { unbondingDays } = getStakingChain(account.currency) ?? {}
  return (
    <>
      <PositionAmountFields
        {...props}
        positions={listUndelegatable(account)}
        chosen={transaction.valAddress}
        toFields={({ id }, amount) => ({
          ...aimAt(account, 'undelegate', findDelegation(account, id) ?? {}),
          amount,
        })}
      />
      {unbondingDays !== undefined && (
        <p className="mt-16 body-3 text-muted">
          {text('steps.amount.duration', { count: unbondingDays })}
        </p>
      )}
    </>
  )
}
