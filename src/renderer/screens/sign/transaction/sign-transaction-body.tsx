import { Suspense, useMemo } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { SyncSkipUnderPriority } from '#core/sync/sync-components.tsx'
import { Spinner } from '#design/older/motion/spinner.tsx'
import { type FlowStep, FlowStepper } from '#design/older/steps/flow-stepper.tsx'
import { SendConfirmationFooter } from '#renderer/screens/classic-send/confirmation/send-confirmation-footer.tsx'
import { useSendDialog } from '#renderer/screens/classic-send/dialog/use-send-dialog.ts'
import { getFamilyPieces } from '#renderer/screens/classic-send/family/send-family-fields.tsx'
import { SendSummaryFooter } from '#renderer/screens/classic-send/summary/send-summary-footer.tsx'
import { SendSummaryStep } from '#renderer/screens/classic-send/summary/send-summary-step.tsx'
import type { SignTransactionRequest } from '../modals.ts'
import type { SignRequestBodyProps } from '../sign-request-modal.tsx'
import { SignFailureStep } from './sign-failure-step.tsx'
import {
  SignTransactionAmountFooter,
  SignTransactionAmountStep,
} from './sign-transaction-amount.tsx'
import { SignTransactionDeviceStep } from './sign-transaction-device-step.tsx'
import { type SignFlow, useSigningAnswer } from './use-signing-answer.ts'

export function SignTransactionBody(props: SignRequestBodyProps<SignTransactionRequest>) {
  return (
    <Suspense fallback={<Spinner size={32} my={6} mx="auto" />}>
      <SignStepper {...props} />
    </Suspense>
  )
}

function SignStepper(props: SignRequestBodyProps<SignTransactionRequest>) {
  const { stepId, params, onChangeStepId, onClose } = props
  const { account, parentAccount, transaction } = params
  const { t } = useTranslation()
  const modalName = 'MODAL_SIGN_TRANSACTION'
  const flow = useSendDialog({
    params: { account, parentAccount, transaction },
    modalName,
    isAgreed: stepId === 'device' || stepId === 'confirmation',
    onClose,
  })
  const answer = useSigningAnswer({ ...props, modalName, failures: flow })
  const hasFees = !!getFamilyPieces(params)?.sendAmountFields
  const steps = useMemo(
    () =>
      signSteps
        .filter(({ id }) => hasFees || id !== 'amount')
        .map(step => ({
          ...step,
          label: t(`send.steps.${step.id}.title`),
          onBack: step.id === 'summary' && !hasFees ? undefined : step.onBack,
        })),
    [hasFees, t],
  )
  return (
    <FlowStepper
      {...flow}
      {...answer}
      request={params}
      title={t('sign.title')}
      steps={steps}
      stepId={steps.some(({ id }) => id === stepId) ? stepId : 'summary'}
      errorSteps={flow.error ? [steps.length - 2] : undefined}
      onStepChange={({ id }) => onChangeStepId(id)}
      onClose={onClose}
    >
      <SyncSkipUnderPriority priority={100} />
    </FlowStepper>
  )
}

const signSteps: readonly FlowStep<SignFlow>[] = [
  { id: 'amount', component: SignTransactionAmountStep, footer: SignTransactionAmountFooter },
  {
    id: 'summary',
    component: SendSummaryStep,
    footer: props => <SendSummaryFooter {...props} id="sign-summary-continue-button" />,
    onBack: ({ transitionTo }) => transitionTo('amount'),
  },
  {
    id: 'device',
    component: SignTransactionDeviceStep,
    onBack: ({ transitionTo }) => transitionTo('summary'),
  },
  {
    id: 'confirmation',
    component: SignFailureStep,
    footer: SendConfirmationFooter,
    excludeFromBreadcrumb: true,
    onBack({ onRetry, transitionTo }) {
      onRetry()
      transitionTo('summary')
    },
  },
]
