import type { EvmTransaction } from '#coins/evm/transaction.ts'
import type { Account } from '#core/model/account.ts'
import {
  RedelegationStarter,
  StarterFooter,
} from '#renderer/screens/staking/dialog/redelegation-starter.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { findDelegation } from '#renderer/screens/staking/fields/delegations.ts'
import { RedelegateFields } from '#renderer/screens/staking/fields/redelegate-fields.tsx'
import { useValidators } from '#renderer/screens/staking/use-validators.tsx'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { AMOUNT_FIELDS, aimAt, describeFlow, getStakingChain, listRedelegatable } from './stakes.ts'

type Props = { account: Account; validatorAddress?: string; source?: string }
type StepProps = StakingStepProps<EvmTransaction>

/** Moves a stake from one validator to another, without a pause in which it earns nothing. */
export default function RedelegateModal({ account, validatorAddress, source }: Props) {
  const { nameOf } = useValidators(account.currency.id)
  const delegation = findDelegation(account, validatorAddress)
  return (
    <StakingDialog<EvmTransaction>
      name="MODAL_EVM_REDELEGATE"
      account={account}
      source={source}
      analytics={{
        ...describeFlow(account, 'redelegation', 'CloseModalRedelegation'),
        isStake: true,
      }}
      texts="ethereum.evmStaking.redelegation.flow"
      start={{
        ...aimAt(account, 'redelegate', delegation ?? {}),
        ...(delegation && { amount: delegation.amount }),
      }}
      getValidatorName={({ dstValAddress }) => dstValAddress && nameOf(dstValAddress)}
      retryAt="validators"
      hasCancel
      steps={[
        {
          id: 'starter',
          component: StarterStep,
          footer: Footer,
          excludeFromBreadcrumb: true,
        },
        {
          id: 'validators',
          component: ValidatorsStep,
          fields: [...AMOUNT_FIELDS, 'redelegation', 'dstValAddress'],
        },
      ]}
    />
  )
}

function StarterStep(props: StepProps) {
  const { unbondingDays, maxRedelegations } = getStakingChain(props.account.currency) ?? {}
  return (
    <RedelegationStarter
      {...props}
      numberOfDays={unbondingDays}
      maxRedelegations={maxRedelegations}
    />
  )
}

const Footer = (props: StepProps) => <StarterFooter {...props} url={getPageUrl('ethStaking')} />

function ValidatorsStep(props: StepProps) {
  const { account } = props
  return (
    <RedelegateFields
      {...props}
      positions={listRedelegatable(account)}
      offer={useValidators(account.currency.id)}
      leave={({ id }, amount) => ({
        ...aimAt(account, 'redelegate', findDelegation(account, id) ?? {}),
        amount,
      })}
    />
  )
}
