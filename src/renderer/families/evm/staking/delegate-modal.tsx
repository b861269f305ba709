import type { EvmTransaction } from '#coins/evm/transaction.ts'
import type { Account } from '#core/model/account.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { StakeFields } from '#renderer/screens/staking/fields/stake-fields.tsx'
import { useValidators } from '#renderer/screens/staking/use-validators.tsx'
import { AMOUNT_FIELDS, aimAt, describeFlow } from './stakes.ts'

export default function DelegateModal({ account, source }: { account: Account; source?: string }) {
  const { nameOf } = useValidators(account.currency.id)
  return (
    <StakingDialog<EvmTransaction>
      name="MODAL_EVM_DELEGATE"
      account={account}
      source={source}
      analytics={{
        ...describeFlow(account, 'delegation', 'CloseModalDelegation'),
        isStake: true,
        start: 'Delegation Flow',
      }}
      texts="ethereum.evmStaking.delegation.flow"
      start={aimAt(account, 'delegate', {})}
      getValidatorName={({ valAddress }) => valAddress && nameOf(valAddress)}
      steps={[
        { id: 'validator', component: DelegateStep, fields: [...AMOUNT_FIELDS, 'valAddress'] },
      ]}
    />
  )
}

function DelegateStep(props: StakingStepProps<EvmTransaction>) {
  const { account, transaction } = props
  const offer = useValidators(account.currency.id)
  return (
    <StakeFields
      {...props}
      offer={offer}
      aim={{
        chosen: transaction.valAddress,
        toFields: ({ address }) =>
          aimAt(account, 'delegate', {
            validatorAddress: address,
            validatorId: offer.find(address)?.id,
          }),
      }}
    />
  )
}
