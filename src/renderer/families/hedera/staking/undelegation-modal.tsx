import type { HederaTransaction } from '#coins/hedera/transaction.ts'
import type { Account } from '#core/model/account.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { getValidatorName, listDelegations } from '#renderer/screens/staking/fields/delegations.ts'

type Props = { account: Account; source?: string | undefined }

export default function HederaUndelegationModal({ account, source }: Props) {
  return (
    <StakingDialog<HederaTransaction>
      name="MODAL_HEDERA_UNDELEGATION"
      account={account}
      source={source}
      analytics={{
        action: 'undelegation',
        currency: 'hedera',
        closed: 'CloseModalUndelegation',
        result: 'Undelegation Hedera Flow',
      }}
      texts="hedera.undelegation.flow"
      start={{ mode: 'undelegate' }}
      getValidatorName={() => listDelegations(account).map(getValidatorName)[0]}
      steps={[{ id: 'summary', component: SummaryStep }]}
    />
  )
}

function SummaryStep({ account, text }: StakingStepProps<HederaTransaction>) {
  const [name] = listDelegations(account).map(getValidatorName)
  return <p className="body-2 text-base">{text('steps.summary.alert', { name })}</p>
}
