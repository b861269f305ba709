import type { AleoTransaction } from '#coins/aleo/transaction.ts'
import type { Account } from '#core/model/account.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { StakeFields } from '#renderer/screens/staking/fields/stake-fields.tsx'
import { useAleoValidators } from './use-aleo-validators.ts'

type Props = { account: Account; source?: string | undefined }

export default function AleoBondModal({ account, source }: Props) {
  // One validator at a time.
  const [stake] = account.stakingResources?.delegations ?? []
  return (
    <StakingDialog<AleoTransaction>
      name="MODAL_ALEO_BOND_PUBLIC"
      account={account}
      source={source}
      analytics={{
        action: 'staking',
        currency: 'aleo',
        closed: 'CloseModalBond',
        isStake: true,
        start: 'Bond Flow',
        result: 'Bond Flow',
      }}
      texts="aleo.bond.flow"
      start={{ mode: 'bond_public', ...(stake && { recipient: stake.validatorAddress }) }}
      steps={[{ id: 'validator', component: BondStep, fields: ['amount'] }]}
    />
  )
}

function BondStep(props: StakingStepProps<AleoTransaction>) {
  const { account, text } = props
  const offer = useAleoValidators(account)
  const [stake] = account.stakingResources?.delegations ?? []
  const validators = offer.validators.filter(
    ({ address }) => !stake || address === stake.validatorAddress,
  )
  return (
    <div className="flex flex-col gap-16">
      <StakeFields {...props} offer={{ ...offer, validators }} />
      <p className="body-3 text-muted">{text('steps.validator.note')}</p>
    </div>
  )
}
