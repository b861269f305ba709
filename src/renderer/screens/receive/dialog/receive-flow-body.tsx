import { type ReactNode, Suspense, useMemo } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { Spinner } from '#design/older/motion/spinner.tsx'
import { type FlowStep, FlowStepper } from '#design/older/steps/flow-stepper.tsx'
import type { ReceivingAccount } from '../account/account-choice.tsx'
import { ReceiveAccountFooter } from '../account/receive-account-footer.tsx'
import { ReceiveAccountStep } from '../account/receive-account-step.tsx'
import { ReceiveFundsFooter } from '../address/receive-funds-footer.tsx'
import { ReceiveFundsStep } from '../address/receive-funds-step.tsx'
import { ReceiveConnectDeviceFooter } from '../device/receive-connect-device-footer.tsx'
import { ReceiveConnectDeviceStep } from '../device/receive-connect-device-step.tsx'
import type { ReceiveParams } from '../modals.ts'
import { StakingSuggestionFooter } from '../staking/staking-suggestion-footer.tsx'
import { StakingSuggestionStep } from '../staking/staking-suggestion-step.tsx'
import type { AddressVerification, ReceiveFlow, ReceiveStepId } from './receive-steps.ts'
import { useReceiveFlow } from './use-receive-flow.ts'

export type ReceiveFlowBodyProps = AddressVerification & {
  stepId: ReceiveStepId
  params: ReceiveParams & ReceivingAccount
  onChangeStepId(stepId: ReceiveStepId): void
  onChangeAddressVerified(isVerified: boolean | null, error?: Error | null): void
  onClose(): void
}

/** Leads to an address of the user's own, compared with the one on the device. */
export function ReceiveFlowBody(props: ReceiveFlowBodyProps) {
  const { stepId, onChangeStepId, onClose } = props
  const { t } = useTranslation()
  const steps = useMemo(() => makeSteps(t), [t])
  const flow = useReceiveFlow(props)
  return (
    <Suspense fallback={<Spinner size={32} my={6} mx="auto" />}>
      <FlowStepper
        {...flow}
        title={t('receive.title')}
        steps={steps}
        stepId={stepId}
        hideBreadcrumb={stepId === 'staking'}
        onStepChange={({ id }) => onChangeStepId(id as ReceiveStepId)}
        onClose={onClose}
      />
    </Suspense>
  )
}

type Step = FlowStep<ReceiveFlow> & { id: ReceiveStepId }

const makeSteps = (t: (key: string) => ReactNode): Step[] => [
  {
    id: 'account',
    label: t('receive.steps.account.label'),
    component: ReceiveAccountStep,
    footer: ReceiveAccountFooter,
  },
  {
    id: 'device',
    label: t('receive.steps.connectDevice.label'),
    component: ReceiveConnectDeviceStep,
    footer: ({ eventType, currencyName, onSkipDevice, transitionTo }) => (
      <ReceiveConnectDeviceFooter
        eventType={eventType}
        currencyName={currencyName}
        onSkipConfirm={() => {
          onSkipDevice()
          transitionTo('receive')
        }}
      />
    ),
    onBack: ({ transitionTo }) => transitionTo('account'),
  },
  {
    id: 'receive',
    label: t('receive.steps.receiveFunds.label'),
    component: ReceiveFundsStep,
    footer: ReceiveFundsFooter,
  },
  {
    id: 'staking',
    excludeFromBreadcrumb: true,
    component: StakingSuggestionStep,
    footer: StakingSuggestionFooter,
  },
]
