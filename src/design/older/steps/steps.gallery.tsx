import { useState } from 'react'
import { Button } from '../buttons/button.tsx'
import { Box } from '../layout/box.tsx'
import { Text } from '../layout/text.tsx'
import { ModalFrame } from '../modal/modal-frame.tsx'
import { Breadcrumb } from './breadcrumb.tsx'
import { ConfirmTransactionTitle, TransactionConfirmField } from './confirm-transaction.tsx'
import { DeviceActionResultFrame } from './device-action-result-frame.tsx'
import { DividerWithArrow } from './divider-with-arrow.tsx'
import { type FlowStep, type FlowStepProps, FlowStepper } from './flow-stepper.tsx'
import { RetryButton, StepButton, VerifyOrContinueFooter } from './step-buttons.tsx'
import { SuccessDisplay } from './success-display.tsx'

type StakeFlow = { amount: string; onClose(): void; error?: Error | undefined }
type StakeStepProps = FlowStepProps<StakeFlow>

const steps: FlowStep<StakeFlow>[] = [
  {
    id: 'validator',
    label: 'Validator',
    component: () => <Text fontSize={4}>Who shall work for you?</Text>,
    footer: ({ transitionTo, onClose }: StakeStepProps) => (
      <>
        <StepButton isSecondary onClick={onClose}>
          Cancel
        </StepButton>
        <StepButton onClick={() => transitionTo('device')}>Continue</StepButton>
      </>
    ),
  },
  {
    id: 'device',
    label: 'Device',
    component: ({ amount }: StakeStepProps) => (
      <Box>
        <ConfirmTransactionTitle />
        <TransactionConfirmField label="Amount" tooltipKey="common.learnMore">
          <Text fontSize={3}>{amount}</Text>
        </TransactionConfirmField>
        <TransactionConfirmField label="Fees">
          <Text fontSize={3}>0.0012 SOL</Text>
        </TransactionConfirmField>
      </Box>
    ),
    footer: ({ transitionTo }: StakeStepProps) => (
      <StepButton onClick={() => transitionTo('confirmation')}>Sign</StepButton>
    ),
    onBack: ({ transitionTo }) => transitionTo('validator'),
  },
  {
    id: 'confirmation',
    label: 'Confirmation',
    component: ({ amount }: StakeStepProps) => (
      <SuccessDisplay
        title="Staked"
        description={`${amount} work for you from the next epoch on.`}
      />
    ),
    footer: ({ onClose }: StakeStepProps) => <StepButton onClick={onClose}>Close</StepButton>,
  },
]

export function Stepper() {
  const [stepId, setStepId] = useState('validator')
  const [isOpened, setOpened] = useState(false)
  return (
    <>
      <Button outlineGrey onClick={() => setOpened(true)}>
        Stake
      </Button>
      <ModalFrame
        centered
        width={550}
        isOpened={isOpened}
        onClose={() => setOpened(false)}
        onHide={() => setStepId('validator')}
      >
        <FlowStepper
          title="Stake SOL"
          steps={steps}
          stepId={stepId}
          onStepChange={({ id }) => setStepId(id)}
          onClose={() => setOpened(false)}
          amount="12.5 SOL"
        />
      </ModalFrame>
    </>
  )
}

const five = ['Account', 'Amount and validator', 'Summary', 'Device', 'Confirmation'].map(
  label => ({
    id: label,
    label,
  }),
)

export const Breadcrumbs = () => (
  <Box width={550} flow={4} bg="background.card" pt={5}>
    <Breadcrumb steps={steps} stepId="validator" />
    <Breadcrumb steps={steps} stepId="confirmation" errorSteps={[2]} />
    <Breadcrumb steps={five} stepId="Summary" disabledSteps={[4]} />
    <Box width={400}>
      <Breadcrumb steps={five} stepId="Device" />
    </Box>
  </Box>
)

export const Pieces = () => (
  <Box width={500} flow={5}>
    <DividerWithArrow />
    <SuccessDisplay title="Sent" description="It arrives within minutes." />
    <ConfirmTransactionTitle typeTransaction="Approve" />
    <DeviceActionResultFrame>Sending</DeviceActionResultFrame>
    <RetryButton onClick={() => {}} />
    <VerifyOrContinueFooter onVerify={() => {}} onContinue={() => {}} />
  </Box>
)
