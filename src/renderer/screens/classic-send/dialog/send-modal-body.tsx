import { Suspense, useMemo } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { SyncSkipUnderPriority } from '#core/sync/sync-components.tsx'
import { Spinner } from '#design/older/motion/spinner.tsx'
import { type FlowStep, FlowStepper } from '#design/older/steps/flow-stepper.tsx'
import type { SendParams } from '#renderer/screens/send/entry/opening/send-params.ts'
import { SendAmountFooter } from '../amount/send-amount-footer.tsx'
import { SendAmountStep } from '../amount/send-amount-step.tsx'
import { SendConfirmationFooter } from '../confirmation/send-confirmation-footer.tsx'
import { SendConfirmationStep } from '../confirmation/send-confirmation-step.tsx'
import { SendDeviceStep } from '../device/send-device-step.tsx'
import { SendRecipientFooter } from '../recipient/send-recipient-footer.tsx'
import { SendRecipientStep } from '../recipient/send-recipient-step.tsx'
import { SendSummaryFooter } from '../summary/send-summary-footer.tsx'
import { SendSummaryStep } from '../summary/send-summary-step.tsx'
import type { SendFlow } from './send-steps.ts'
import { useSendDialog } from './use-send-dialog.ts'

export type SendStep = FlowStep<SendFlow>

export type SendModalBodyProps = {
  stepId: string
  onChangeStepId(stepId: string): void
  onClose(): void
  params: SendParams
  title?: string | undefined
  /** The modal around it, if it is a family's own. */
  modalName?: string | undefined
  /** A family puts its own steps among the usual ones. */
  steps?: readonly SendStep[] | undefined
}

/** Syncs of a lower priority would change the account under the user's hands. */
const SYNC_PRIORITY = 100

/** The body of a dialog that sends something from one account. */
export function SendModalBody(props: SendModalBodyProps) {
  return (
    <Suspense fallback={<Spinner size={32} my={6} mx="auto" />}>
      <SendStepper {...props} />
    </Suspense>
  )
}

function SendStepper(props: SendModalBodyProps) {
  const { stepId, onChangeStepId, onClose, params, steps = sendSteps } = props
  const { title, modalName = 'MODAL_SEND' } = props
  const { t } = useTranslation()
  const isAgreed = stepId === 'device' || stepId === 'confirmation'
  const flow = useSendDialog({ params, modalName, isAgreed, onClose })
  const { disableBacks } = params
  const shownSteps = useMemo(
    () =>
      steps.map(({ onBack, label, ...step }) => ({
        ...step,
        label: label ?? t(`send.steps.${step.id}.title`),
        onBack: disableBacks?.includes(step.id) ? undefined : onBack,
      })),
    [steps, disableBacks, t],
  )
  return (
    <FlowStepper
      {...flow}
      title={title ?? t('send.title')}
      steps={shownSteps}
      stepId={stepId}
      errorSteps={flow.error ? [shownSteps.length - 1] : undefined}
      onStepChange={({ id }) => onChangeStepId(id)}
      onClose={onClose}
    >
      <SyncSkipUnderPriority priority={SYNC_PRIORITY} />
    </FlowStepper>
  )
}

const sendSteps: readonly SendStep[] = [
  { id: 'recipient', component: SendRecipientStep, footer: SendRecipientFooter },
  {
    id: 'amount',
    component: SendAmountStep,
    footer: SendAmountFooter,
    onBack: ({ transitionTo }) => transitionTo('recipient'),
  },
  {
    id: 'summary',
    component: SendSummaryStep,
    footer: SendSummaryFooter,
    onBack: ({ transitionTo }) => transitionTo('amount'),
  },
  { id: 'device', component: SendDeviceStep },
  { id: 'confirmation', component: SendConfirmationStep, footer: SendConfirmationFooter },
]
