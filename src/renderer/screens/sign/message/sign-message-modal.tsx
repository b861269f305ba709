import { useState } from 'react'
import { Track } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { ErrorDisplay } from '#design/older/alerts/error-display.tsx'
import { type FlowStep, FlowStepper } from '#design/older/steps/flow-stepper.tsx'
import { RetryButton } from '#design/older/steps/step-buttons.tsx'
import { StepContinueButton } from '#renderer/screens/flow-frame/step-continue-button.tsx'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import type { SignMessageRequest } from '../modals.ts'
import { SignMessageDeviceStep } from './sign-message-device-step.tsx'
import { SignMessageSummary } from './sign-message-summary.tsx'
import { type MessageAnswer, useMessageAnswer } from './use-message-answer.ts'

/** Typed data is for programs: people read it on the device, so it goes there at once. */
export default function SignMessageModal(request: SignMessageRequest) {
  const { t } = useTranslation()
  const isTypedData = request.message.standard === 'EIP712'
  const [stepId, changeStepId] = useState(isTypedData ? 'sign' : 'summary')
  const { answer, leave, failure, retry } = useMessageAnswer(request)
  return (
    <Modal name="MODAL_SIGN_MESSAGE" centered preventBackdropClick onClose={leave}>
      <FlowStepper<MessageFlow>
        request={request}
        answer={answer}
        failure={failure}
        retry={retry}
        title={t('signmessage.title')}
        steps={steps.map(step => ({
          ...step,
          label: !step.excludeFromBreadcrumb && t(`signmessage.steps.${step.id}`),
        }))}
        stepId={failure ? 'failure' : stepId}
        errorSteps={failure && [1]}
        hideBreadcrumb={isTypedData}
        onStepChange={({ id }) => changeStepId(id)}
        onClose={leave}
      >
        <Track event="CloseModalWalletConnectPasteLink" onUnmount />
      </FlowStepper>
    </Modal>
  )
}

type MessageFlow = {
  request: SignMessageRequest
  answer(answer: MessageAnswer): void
  failure: Error | undefined
  retry(): void
}

const steps: readonly FlowStep<MessageFlow>[] = [
  {
    id: 'summary',
    component: ({ request }) => <SignMessageSummary {...request} />,
    footer: ({ transitionTo }) => (
      <StepContinueButton id="sign-message-continue-button" onClick={() => transitionTo('sign')} />
    ),
  },
  {
    id: 'sign',
    component: ({ request, answer }) => (
      <>
        <SignMessageDeviceStep {...request} onResult={answer} />
        <SignMessageSummary {...request} />
      </>
    ),
  },
  {
    id: 'failure',
    component: ({ failure }) => failure && <ErrorDisplay error={failure} withExportLogs />,
    footer: ({ retry }) => <RetryButton onClick={retry} />,
    excludeFromBreadcrumb: true,
  },
]
