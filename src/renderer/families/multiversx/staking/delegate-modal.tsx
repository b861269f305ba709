import type { MultiversxTransaction } from '#coins/multiversx/transaction.ts'
import type { Account } from '#core/model/account.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { StakeFields } from '#renderer/screens/staking/fields/stake-fields.tsx'
import { useValidators } from '#renderer/screens/staking/use-validators.tsx'

type Props = { account: Account; source?: string }

export default function MultiversxDelegateModal({ account, source }: Props) {
  const { nameOf } = useValidators(account.currency.id)
  return (
    <StakingDialog<MultiversxTransaction>
      name="MODAL_MULTIVERSX_DELEGATE"
      account={account}
      source={source}
      analytics={{
        action: 'delegate',
        currency: 'MultiversX',
        closed: 'CloseModalDelegation',
        isStake: true,
        start: 'Delegation Flow',
        result: 'Delegation Elrond Flow',
      }}
      texts="elrond.delegation.flow"
      start={{ mode: 'delegate' }}
      getValidatorName={({ recipient }) => nameOf(recipient)}
      steps={[{ id: 'validator', component: DelegateStep, fields: ['recipient', 'amount'] }]}
    />
  )
}

function DelegateStep(props: StakingStepProps<MultiversxTransaction>) {
  const { account, t } = props
  const offer = useValidators(account.currency.id, ({ note }, { details }) =>
    details?.isFull ? { disabled: true, note: `${note} · ${t('elrond.delegation.full')}` } : {},
  )
  return <StakeFields {...props} offer={offer} />
}
