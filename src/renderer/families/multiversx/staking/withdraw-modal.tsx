import type { MultiversxTransaction } from '#coins/multiversx/transaction.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { PositionSelect } from '#renderer/screens/staking/fields/position-select.tsx'
import { useNamed } from '#renderer/screens/staking/fields/use-named.ts'
import { useValidators } from '#renderer/screens/staking/use-validators.tsx'
import type { ProviderParams } from '../modals.ts'
import { listUnbonded } from './positions.ts'

export default function MultiversxWithdrawModal({ account, contract }: ProviderParams) {
  const { nameOf } = useValidators(account.currency.id)
  return (
    <StakingDialog<MultiversxTransaction>
      name="MODAL_MULTIVERSX_WITHDRAW"
      account={account}
      analytics={{
        action: 'withdraw',
        currency: 'MultiversX',
        closed: 'CloseModalWithdraw',
        result: 'Withdraw Elrond Flow',
      }}
      texts="elrond.withdraw.flow"
      start={{ mode: 'withdraw', recipient: contract }}
      getValidatorName={({ recipient }) => nameOf(recipient)}
      steps={[{ id: 'withdraw', component: WithdrawStep }]}
    />
  )
}

function WithdrawStep(props: StakingStepProps<MultiversxTransaction>) {
  const { account, transaction, patch, text } = props
  return (
    <>
      <PositionSelect
        account={account}
        label={text('steps.withdraw.selectLabel')}
        positions={useNamed(account, listUnbonded(account))}
        chosen={transaction.recipient}
        onChoose={({ id }) => patch({ recipient: id })}
      />
      <p className="mt-16 body-3 text-muted">{text('steps.withdraw.description')}</p>
    </>
  )
}
