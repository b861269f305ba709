import type { CosmosTransaction } from '#coins/cosmos/transaction.ts'
import type { Account } from '#core/model/account.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import {
  findDelegation,
  listEarning,
  toPosition,
} from '#renderer/screens/staking/fields/delegations.ts'
import { PositionAmountFields } from '#renderer/screens/staking/fields/position-amount-fields.tsx'
import { useValidators } from '#renderer/screens/staking/use-validators.tsx'
import { useUnbondingDays } from './use-unbonding-days.ts'

type Props = { account: Account; validatorAddress?: string; source?: string }

export default function CosmosUndelegateModal({ account, validatorAddress, source }: Props) {
  const { id, name } = account.currency
  const { nameOf } = useValidators(id)
  const delegation = findDelegation(account, validatorAddress)
  return (
    <StakingDialog<CosmosTransaction>
      name="MODAL_COSMOS_UNDELEGATE"
      account={account}
      source={source}
      analytics={{
        action: 'undelegation',
        currency: id,
        closed: 'CloseModalUndelegation',
        start: 'Undelegation Flow',
        result: 'Undelegation Cosmos Flow',
        details: `Undelegation ${name} Flow Step 3 View OpD Clicked`,
      }}
      texts="cosmos.undelegation.flow"
      start={{
        mode: 'undelegate',
        recipient: account.freshAddress,
        ...(validatorAddress && { valAddress: validatorAddress }),
        ...(delegation && { amount: delegation.amount }),
      }}
      getValidatorName={({ valAddress }) => valAddress && nameOf(valAddress)}
      hasCancel
      steps={[
        {
          id: 'amount',
          component: UndelegateStep,
          fields: ['amount', 'valAddress', 'unbonding'],
        },
      ]}
    />
  )
}

function UndelegateStep(props: StakingStepProps<CosmosTransaction>) {
  const { account, transaction, text } = props
  const count = useUnbondingDays(account)
  return (
    <>
      <PositionAmountFields
        {...props}
        positions={listEarning(account).map(delegation => toPosition(delegation))}
        chosen={transaction.valAddress}
        toFields={({ id }, amount) => ({ valAddress: id, amount })}
      />
      {count !== undefined && (
        <p className="mt-16 body-3 text-muted">{text('steps.amount.warning', { count })}</p>
      )}
    </>
  )
}
