import type { MultiversxTransaction } from '#coins/multiversx/transaction.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { PositionAmountFields } from '#renderer/screens/staking/fields/position-amount-fields.tsx'
import { useNamed } from '#renderer/screens/staking/fields/use-named.ts'
import { useValidators } from '#renderer/screens/staking/use-validators.tsx'
import type { ProviderParams } from '../modals.ts'
import { listStaked } from './positions.ts'

export default function MultiversxUndelegateModal({ account, contract }: ProviderParams) {
  const { nameOf } = useValidators(account.currency.id)
  const position = listStaked(account).find(({ id }) => id === contract)
  return (
    <StakingDialog<MultiversxTransaction>
      name="MODAL_MULTIVERSX_UNDELEGATE"
      account={account}
      analytics={{
        action: 'undelegate',
        currency: 'MultiversX',
        closed: 'CloseModalUndelegation',
        start: 'Undelegation Flow',
        result: 'Undelegation Elrond Flow',
      }}
      texts="elrond.undelegation.flow"
      start={{
        mode: 'unDelegate',
        recipient: contract,
        ...(position && { amount: position.amount }),
      }}
      getValidatorName={({ recipient }) => nameOf(recipient)}
      hasCancel
      steps={[{ id: 'amount', component: AmountStep, fields: ['amount'] }]}
    />
  )
}

function AmountStep(props: StakingStepProps<MultiversxTransaction>) {
  const { account, transaction, text } = props
  return (
    <>
      <PositionAmountFields
        {...props}
        positions={useNamed(account, listStaked(account))}
        chosen={transaction.recipient}
        toFields={({ id }, amount) => ({ recipient: id, amount })}
      />
      <p className="mt-16 body-3 text-muted">{text('steps.amount.warning')}</p>
    </>
  )
}
