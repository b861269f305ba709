import { useState } from 'react'

type Options<Step, Direction> = {
  stepOrder: readonly Step[]
  initialStep: NoInfer<Step>
  forwardDirection: Direction
  backwardDirection: Direction
}

/** The step that a flow has reached, and whether the user moved on or back to it. */
export function useStepNavigation<Step, Direction>(options: Options<Step, Direction>) {
  const { stepOrder, initialStep, forwardDirection, backwardDirection } = options
  const [position, setPosition] = useState({
    currentStep: initialStep,
    navigationDirection: forwardDirection,
    /** A new one each time that a step is entered, also for the same step. */
    visit: 0,
  })
  return {
    ...position,
    goToStep: (step: Step) =>
      setPosition(before => {
        const distance = stepOrder.indexOf(step) - stepOrder.indexOf(before.currentStep)
        const direction = distance > 0 ? forwardDirection : backwardDirection
        return {
          currentStep: step,
          navigationDirection: distance === 0 ? before.navigationDirection : direction,
          visit: before.visit + 1,
        }
      }),
    /** Keeps the direction. */
    setCurrentStep: (step: Step) =>
      setPosition(before => ({ ...before, currentStep: step, visit: before.visit + 1 })),
  }
}
