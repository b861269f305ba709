import type { CosmosTransaction } from '#coins/cosmos/transaction.ts'
import type { Account } from '#core/model/account.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { StakeFields } from '#renderer/screens/staking/fields/stake-fields.tsx'
import { useValidators } from '#renderer/screens/staking/use-validators.tsx'

type Props = { account: Account; source?: string }

export default function CosmosDelegateModal({ account, source }: Props) {
  const { nameOf } = useValidators(account.currency.id)
  return (
    <StakingDialog<CosmosTransaction>
      name="MODAL_COSMOS_DELEGATE"
      account={account}
      source={source}
      analytics={{
        action: 'delegation',
        currency: account.currency.id,
        closed: 'CloseModalDelegation',
        isStake: true,
        start: 'Delegation Flow',
        result: 'Delegation Cosmos Flow',
      }}
      texts="cosmos.delegation.flow"
      start={{ mode: 'delegate', recipient: account.freshAddress }}
      getValidatorName={({ valAddress }) => valAddress && nameOf(valAddress)}
      steps={[{ id: 'validator', component: DelegateStep, fields: ['amount', 'valAddress'] }]}
    />
  )
}

const DelegateStep = (props: StakingStepProps<CosmosTransaction>) => (
  <StakeFields
    {...props}
    offer={useValidators(props.account.currency.id)}
    aim={{
      chosen: props.transaction.valAddress,
      toFields: ({ address }) => ({ valAddress: address }),
    }}
  />
)
