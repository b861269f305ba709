import type { SuiTransaction } from '#coins/sui/transaction.ts'
import type { Account } from '#core/model/account.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { StakeFields } from '#renderer/screens/staking/fields/stake-fields.tsx'
import { useSuiValidators } from './use-sui-validators.tsx'

type Props = { account: Account; source?: string | undefined }

export default function SuiDelegateModal({ account, source }: Props) {
  return (
    <StakingDialog<SuiTransaction>
      name="MODAL_SUI_DELEGATE"
      account={account}
      source={source}
      analytics={{
        action: 'staking',
        currency: 'sui',
        closed: 'CloseModalStake',
        isStake: true,
        start: 'Staking Flow',
        result: 'Stake Sui Flow',
      }}
      texts="sui.stake.flow"
      start={{ mode: 'delegate' }}
      steps={[{ id: 'validator', component: DelegateStep, fields: ['recipient', 'amount'] }]}
    />
  )
}

function DelegateStep(props: StakingStepProps<SuiTransaction>) {
  return <StakeFields {...props} offer={useSuiValidators(props.account)} />
}
