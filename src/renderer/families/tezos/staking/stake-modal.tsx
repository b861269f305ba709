import { useRef, useState } from 'react'
import { getTezosStakingInfo } from '#coins/tezos/account.ts'
import type { TezosTransaction } from '#coins/tezos/transaction.ts'
import type { Account } from '#core/model/account.ts'
import { Alert } from '#design/older/alerts/alert.tsx'
import { ServiceStatusWarnings } from '#design/older/alerts/service-status-warnings.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { DeviceActionResultFrame } from '#design/older/steps/device-action-result-frame.tsx'
import { StakingDevice } from '#renderer/screens/staking/dialog/staking-device.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type {
  StakingStep,
  StakingStepProps,
} from '#renderer/screens/staking/dialog/staking-flow.ts'
import { StakeAmountField } from '#renderer/screens/staking/fields/stake-amount-field.tsx'
import { ValidatorField } from '#renderer/screens/staking/fields/validator-field.tsx'
import { useAwaitedDelegation } from './use-awaited-delegation.ts'
import { useBakers } from './use-bakers.ts'

type Props = { account: Account; source?: string; skipDelegation?: boolean }
type StepProps = StakingStepProps<TezosTransaction>

/** An account stakes with the baker that it delegates to. Without one, it signs twice. */
export default function TezosStakeModal({ account, source, skipDelegation }: Props) {
  // It has one by the time of the second signature.
  const [isDelegated] = useState(() => skipDelegation ?? getTezosStakingInfo(account).isDelegated)
  const { nameOf } = useBakers()
  return (
    <StakingDialog<TezosTransaction>
      name="MODAL_TEZOS_STAKE"
      account={account}
      source={source}
      analytics={{
        action: 'stake',
        currency: 'xtz',
        closed: 'CloseModalTezosStake',
        isStake: true,
        start: 'Stake Flow',
        result: 'Stake Flow',
      }}
      texts="tezos.stake.flow"
      start={{ mode: isDelegated ? 'stake' : 'delegate' }}
      steps={isDelegated ? [amountStep] : [...delegationSteps, amountStep]}
      getValidatorName={() => {
        const { delegateAddress } = getTezosStakingInfo(account)
        return delegateAddress && nameOf(delegateAddress)
      }}
      opensAccount
    />
  )
}

function BakerStep({ account, transaction, status, patch, text }: StepProps) {
  const offer = useBakers({ forStaking: true })
  return (
    <Box gap={16}>
      <ServiceStatusWarnings currencies={[account.currency]} />
      <p className="body-2 text-base">{text('steps.validator.description')}</p>
      <ValidatorField
        {...offer}
        account={account}
        error={offer.error ?? status.errors.recipient}
        chosen={transaction.recipient}
        onChoose={({ address }) => patch({ recipient: address })}
      />
    </Box>
  )
}

/** The first signature. What follows is another transaction. */
function DelegationDevice(props: StepProps) {
  const isSent = useRef(false)
  return (
    <StakingDevice
      {...(props as unknown as StakingStepProps)}
      // Of the whole, it is only a part: the dialog has no result yet.
      onOperationBroadcasted={() => {
        isSent.current = true
      }}
      transitionTo={stepId => {
        // After a refusal, too, it would go on to the end.
        if (!isSent.current) return props.transitionTo(stepId)
        props.onRetry()
        props.patch({ mode: 'stake', recipient: '' })
        props.transitionTo('amount')
      }}
    />
  )
}

function AmountStep(props: StepProps) {
  const { account, text } = props
  const isWaiting = useAwaitedDelegation(account)
  if (isWaiting) {
    return <DeviceActionResultFrame>{text('amount.awaitingDelegation')}</DeviceActionResultFrame>
  }
  return (
    <Box gap={24}>
      <ServiceStatusWarnings currencies={[account.currency]} />
      <StakeAmountField {...props} autoFocus />
      <Alert type="primary" small>
        {text('amount.disclaimer')}
      </Alert>
    </Box>
  )
}

const amountStep: StakingStep<TezosTransaction> = {
  id: 'amount',
  component: AmountStep,
  fields: ['amount'],
}
const delegationSteps: StakingStep<TezosTransaction>[] = [
  { id: 'validator', component: BakerStep, fields: ['recipient'] },
  { id: 'device-delegation', component: DelegationDevice, footer: null },
]
