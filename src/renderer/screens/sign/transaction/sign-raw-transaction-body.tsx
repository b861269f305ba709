import { getMainAccount } from '#core/accounts/account-parts.ts'
import { Track, TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { SyncSkipUnderPriority } from '#core/sync/sync-components.tsx'
import { type FlowStep, FlowStepper } from '#design/older/steps/flow-stepper.tsx'
import { SendConfirmationFooter } from '#renderer/screens/classic-send/confirmation/send-confirmation-footer.tsx'
import { useSendSigningState } from '#renderer/screens/flow-frame/signing/use-send-signing-state.ts'
import { StepContinueButton } from '#renderer/screens/flow-frame/step-continue-button.tsx'
import { usePayerSync } from '#renderer/screens/send/flow/root/use-payer-sync.ts'
import { useRawTransactionAction } from '#renderer/shell/device-action/adapters/use-transaction-action.ts'
import { DeviceActionScreen } from '#renderer/shell/device-action/screens/host/device-action-screen.tsx'
import type { SignRawTransactionRequest } from '../modals.ts'
import type { SignRequestBodyProps } from '../sign-request-modal.tsx'
import { RawTransactionSummary } from './raw-transaction-summary.tsx'
import { SignFailureStep } from './sign-failure-step.tsx'
import { requireApps, type SignRawFlow, useSigningAnswer } from './use-signing-answer.ts'

export function SignRawTransactionBody(props: SignRequestBodyProps<SignRawTransactionRequest>) {
  const { stepId, params, onChangeStepId, onClose } = props
  const { t } = useTranslation()
  const { state, actions } = useSendSigningState()
  const modalName = 'MODAL_SIGN_RAW_TRANSACTION'
  const answer = useSigningAnswer({ ...props, modalName, failures: actions })
  usePayerSync(getMainAccount(params.account, params.parentAccount).id, stepId !== 'summary')
  return (
    <FlowStepper<SignRawFlow>
      {...answer}
      t={t}
      error={state.error}
      request={params}
      closeModal={onClose}
      title={t('sign.title')}
      steps={rawSteps.map(step => ({ ...step, label: t(`send.steps.${step.id}.title`) }))}
      stepId={stepId}
      errorSteps={state.error ? [rawSteps.length - 2] : undefined}
      onStepChange={({ id }) => onChangeStepId(id)}
      onClose={onClose}
    >
      <SyncSkipUnderPriority priority={100} />
      <Track event="CloseModalSignTransaction" onUnmount />
    </FlowStepper>
  )
}

const rawSteps: readonly FlowStep<SignRawFlow>[] = [
  {
    id: 'summary',
    component: ({ request }) => (
      <>
        <TrackPage category="Sign Raw Transaction Flow" name="Step Summary" />
        <RawTransactionSummary {...request} />
      </>
    ),
    footer: ({ transitionTo }) => (
      <StepContinueButton
        id="sign-summary-continue-button"
        onClick={() => transitionTo('device')}
      />
    ),
  },
  {
    id: 'device',
    component: SignRawTransactionDeviceStep,
    onBack: ({ transitionTo }) => transitionTo('summary'),
  },
  {
    id: 'confirmation',
    component: SignFailureStep,
    footer: props => (
      <SendConfirmationFooter
        {...props}
        account={props.request.account}
        parentAccount={props.request.parentAccount}
        optimisticOperation={null}
        signed={false}
      />
    ),
    excludeFromBreadcrumb: true,
    onBack({ onRetry, transitionTo }) {
      onRetry()
      transitionTo('summary')
    },
  },
]

function SignRawTransactionDeviceStep({ request, onResult }: SignRawFlow) {
  const { account, parentAccount, transaction, broadcast, useApp, dependencies } = request
  const { manifestId, manifestName, location } = request
  const action = useRawTransactionAction()
  const { currency } = getMainAccount(account, parentAccount)
  return (
    <>
      <TrackPage category="Sign Raw Transaction Flow" name="Step ConnectDevice" />
      <DeviceActionScreen
        action={action}
        request={{
          account,
          parentAccount,
          transaction,
          broadcast,
          manifestId,
          manifestName,
          ...requireApps(currency, dependencies),
          appName: useApp,
        }}
        location={location}
        onResult={onResult}
      />
    </>
  )
}
