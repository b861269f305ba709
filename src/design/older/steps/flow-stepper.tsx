import { type ComponentType, type ReactNode, startTransition, useRef } from 'react'
import { styled } from 'styled-components'
import { DialogHeader } from '../../norva/surfaces/dialog/dialog-header.tsx'
import { ModalContent, ModalFooter } from '../scroll/modal-content.tsx'
import { Breadcrumb } from './breadcrumb.tsx'

/** A step gets all that its flow gives to the stepper, and the way to another step. */
export type FlowStepProps<Flow> = Flow & { transitionTo(stepId: string): void }

export type FlowStep<Flow> = {
  id: string
  /** Its name in the breadcrumb. */
  label?: ReactNode
  component: ComponentType<FlowStepProps<Flow>>
  footer?: ComponentType<FlowStepProps<Flow>> | null | undefined
  /** Without it there is no back button. */
  onBack?: ((props: FlowStepProps<Flow>) => void) | null | undefined
  noScroll?: boolean | undefined
  excludeFromBreadcrumb?: boolean | undefined
}

export type FlowStepperProps<Flow> = {
  title?: ReactNode
  steps: readonly FlowStep<Flow>[]
  stepId: string
  onStepChange(step: FlowStep<Flow>): void
  onClose?: (() => void) | undefined
  /** Places in the breadcrumb, from 0, that have failed. */
  errorSteps?: readonly number[] | undefined
  disabledSteps?: readonly number[] | undefined
  hideBreadcrumb?: boolean | undefined
  /** What the flow keeps mounted whatever its step. */
  children?: ReactNode
}

/** The body of a modal that leads through several steps. Its owner keeps the step. */
export function FlowStepper<Flow extends object>({
  children,
  ...props
}: FlowStepperProps<Flow> & NoInfer<Flow>) {
  const { title, steps, stepId, onStepChange, onClose, hideBreadcrumb } = props
  const scrollArea = useRef<HTMLDivElement>(null)
  const { component: Content, footer: Footer, onBack, noScroll } = findStep(steps, stepId)

  const stepProps = {
    ...props,
    // The old step stays until the code of the next one is there.
    transitionTo: (id: string) => startTransition(() => onStepChange(findStep(steps, id))),
  } as unknown as FlowStepProps<Flow>

  return (
    <Frame>
      <DialogHeader
        title={title}
        onClose={onClose}
        onBack={onBack ? () => onBack(stepProps) : undefined}
      />
      {!hideBreadcrumb && <Breadcrumb {...props} />}
      {children}
      <ModalContent key={stepId} ref={scrollArea} noScroll={noScroll} pt={0}>
        <Content {...stepProps} />
      </ModalContent>
      {Footer && (
        <ModalFooter>
          <Footer {...stepProps} />
        </ModalFooter>
      )}
    </Frame>
  )
}

/** As high as the step needs. A short one keeps some height, so that its button stays near the last one's. */
const Frame = styled.div`
  display: flex;
  flex-direction: column;
  min-height: min(400px, 100vh - 48px);
  max-height: min(800px, 100vh - 48px);
`

function findStep<Step extends { id: string }>(steps: readonly Step[], id: string): Step {
  const step = steps.find(step => step.id === id)
  if (!step) throw new Error(`The flow has no step "${id}"`)
  return step
}
