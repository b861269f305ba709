import type { NearTransaction } from '#coins/near/transaction.ts'
import type { Account } from '#core/model/account.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { StakeFields } from '#renderer/screens/staking/fields/stake-fields.tsx'
import { useValidators } from '#renderer/screens/staking/use-validators.tsx'

type Props = { account: Account; source?: string | undefined }

export default function NearStakeModal({ account, source }: Props) {
  const { nameOf } = useValidators(account.currency.id)
  return (
    <StakingDialog<NearTransaction>
      name="MODAL_NEAR_STAKE"
      account={account}
      source={source}
      analytics={{
        action: 'staking',
        currency: 'near',
        closed: 'CloseModalStake',
        isStake: true,
        start: 'Staking Flow',
        result: 'Stake Near Flow',
      }}
      texts="near.stake.flow"
      start={{ mode: 'stake' }}
      getValidatorName={({ recipient }) => nameOf(recipient)}
      steps={[{ id: 'validator', component: StakeStep, fields: ['recipient', 'amount'] }]}
    />
  )
}

const StakeStep = (props: StakingStepProps<NearTransaction>) => (
  <StakeFields {...props} offer={useValidators(props.account.currency.id)} />
)
