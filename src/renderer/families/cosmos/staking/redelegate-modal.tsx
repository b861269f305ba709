import type { CosmosTransaction } from '#coins/cosmos/transaction.ts'
import type { Account } from '#core/model/account.ts'
import {
  RedelegationStarter,
  StarterFooter,
} from '#renderer/screens/staking/dialog/redelegation-starter.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import {
  findDelegation,
  listEarning,
  mayLeave,
  toPosition,
} from '#renderer/screens/staking/fields/delegations.ts'
import { RedelegateFields } from '#renderer/screens/staking/fields/redelegate-fields.tsx'
import { useValidators } from '#renderer/screens/staking/use-validators.tsx'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useUnbondingDays } from './use-unbonding-days.ts'

type Props = {
  account: Account
  validatorAddress?: string
  validatorDstAddress?: string
  source?: string
}
type StepProps = StakingStepProps<CosmosTransaction>

/** Moves a stake from one validator to another, without a pause in which it earns nothing. */
export default function CosmosRedelegateModal(props: Props) {
  const { account, validatorAddress, validatorDstAddress, source } = props
  const { id } = account.currency
  const { nameOf } = useValidators(id)
  const delegation = findDelegation(account, validatorAddress)
  return (
    <StakingDialog<CosmosTransaction>
      name="MODAL_COSMOS_REDELEGATE"
      account={account}
      source={source}
      analytics={{
        action: 'redelegation',
        currency: id,
        closed: 'CloseModalRedelegation',
        isStake: true,
        result: 'Redelegation Cosmos Flow',
      }}
      texts="cosmos.redelegation.flow"
      start={{
        mode: 'redelegate',
        recipient: account.freshAddress,
        ...(validatorAddress && { valAddress: validatorAddress }),
        ...(validatorDstAddress && { dstValAddress: validatorDstAddress }),
        ...(delegation && { amount: delegation.amount }),
      }}
      getValidatorName={({ dstValAddress }) => dstValAddress && nameOf(dstValAddress)}
      retryAt="validators"
      hasCancel
      steps={[
        { id: 'starter', component: StarterStep, footer: Footer, excludeFromBreadcrumb: true },
        {
          id: 'validators',
          component: ValidatorsStep,
          fields: ['amount', 'valAddress', 'redelegation', 'dstValAddress'],
        },
      ]}
    />
  )
}

const StarterStep = (props: StepProps) => (
  <RedelegationStarter {...props} numberOfDays={useUnbondingDays(props.account)} />
)

const Footer = (props: StepProps) => <StarterFooter {...props} url={getPageUrl('stakingCosmos')} />

function ValidatorsStep(props: StepProps) {
  const { account } = props
  return (
    <RedelegateFields
      {...props}
      positions={listEarning(account)
        .filter(delegation => mayLeave(account, delegation))
        .map(delegation => toPosition(delegation))}
      offer={useValidators(account.currency.id)}
      leave={({ id }, amount) => ({ valAddress: id, amount })}
    />
  )
}
