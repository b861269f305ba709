import type { AptosTransaction } from '#coins/aptos/transaction.ts'
import type { Account } from '#core/model/account.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { StakeFields } from '#renderer/screens/staking/fields/stake-fields.tsx'
import { useAptosValidators } from './use-aptos-validators.tsx'

export default function AptosStakeModal({
  account,
  source,
}: {
  account: Account
  source?: string | undefined
}) {
  return (
    <StakingDialog<AptosTransaction>
      name="MODAL_APTOS_STAKE"
      account={account}
      source={source}
      analytics={{
        action: 'staking',
        currency: 'aptos',
        closed: 'CloseModalStake',
        isStake: true,
        start: 'Staking Flow',
        result: 'Stake Aptos Flow',
      }}
      texts="aptos.stake.flow"
      start={{ mode: 'stake' }}
      steps={[{ id: 'validator', component: StakeStep, fields: ['recipient', 'amount'] }]}
    />
  )
}

function StakeStep(props: StakingStepProps<AptosTransaction>) {
  return <StakeFields {...props} offer={useAptosValidators(props.account)} />
}
