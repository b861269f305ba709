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
  const [{ currentStep, navigationDirection }, setPosition] = useState({
    currentStep: initialStep,
    navigationDirection: forwardDirection,
  })
  return {
    currentStep,
    navigationDirection,
    goToStep: (step: Step) =>
      setPosition(before => {
        const distance = stepOrder.indexOf(step) - stepOrder.indexOf(before.currentStep)
        const direction = distance > 0 ? forwardDirection : backwardDirection
        return {
          currentStep: step,
          navigationDirection: distance === 0 ? before.navigationDirection : direction,
        }
      }),
    /** Keeps the direction. */
    setCurrentStep: (step: Step) => setPosition(before => ({ ...before, currentStep: step })),
  }
}
