import { useEffect, useEffectEvent, useMemo } from 'react'
import { useNavigate, useParams } from 'react-router'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import type { OnboardingUseCase } from '#design/wallet/device-pictures/onboarding-use-case.ts'
import type { OnboardingStep } from '#device/commands/secure-element-flags.ts'
import { keepOnboardingMemory } from '../container/onboarding-memory.ts'
import {
  findScreenOfStep,
  followDevice,
  screensWithTask,
  type TutorialScreenId,
  tutorialFlows,
} from './tutorial-flows.ts'

type Options = {
  useCase: OnboardingUseCase
  onUseCaseChange(useCase: OnboardingUseCase): void
}

/** Where the user is in the tutorial, and the ways from there. The address names the screen. */
export function useTutorialWay({ useCase, onUseCaseChange }: Options) {
  const navigate = useNavigate()
  const { '*': segment } = useParams()
  const sections = useSections(useCase)
  const screens = sections.flatMap(([, ids]) => ids)
  const index = Math.max(0, screens.indexOf(segment as TutorialScreenId))
  const screen = screens[index] as TutorialScreenId
  const sectionIndex = sections.findIndex(([, ids]) => ids.includes(screen))
  const isDeviceDone = sections[sectionIndex]?.[0] === 'crypto'

  const goTo = (place: number) => void navigate(`/onboarding/${useCase}/${screens[place]}`)

  function changeUseCase(road: OnboardingUseCase, step?: OnboardingStep) {
    const others = tutorialFlows[road].flatMap(([, ids]) => ids)
    const start = Math.max(0, others.indexOf('pinCodeHowTo'))
    const place = step ? followDevice(others, start, step) : 0
    onUseCaseChange(road)
    void navigate(`/onboarding/${road}/${others[place]}`)
  }

  useEffect(() => {
    if (!isDeviceDone) keepOnboardingMemory({ path: `/onboarding/${useCase}/${screen}` })
  }, [isDeviceDone, useCase, screen])

  return {
    sections: sections.map(([section]) => section),
    sectionIndex,
    screen,
    isLast: index === screens.length - 1,
    /** The device is set up; what follows are offers. */
    isDeviceDone,
    changeUseCase,
    goBack: () => (index > 0 ? goTo(index - 1) : void navigate('/onboarding/select-use-case')),
    goOn: (step?: OnboardingStep) =>
      goTo(step ? followDevice(screens, index + 1, step) : index + 1),
    /** The device has gone on, which waits while the user reads what protects their money; or begins anew. */
    follow(step: OnboardingStep, { isHeld }: { isHeld: boolean }) {
      const place = followDevice(screens, index, step)
      if (place < index || (place > index && !isHeld)) goTo(place)
    },
    /** There is something to do on the device first. */
    isWaitingFor: (step: OnboardingStep | undefined) => {
      if (!step || !screensWithTask.includes(screen)) return false
      const place = findScreenOfStep(screens, step)
      return place !== -1 && place <= index
    },
  }
}

function useSections(useCase: OnboardingUseCase) {
  const sync = useFeature('zvkWalletSync')
  const entryPoints = useFeature('zvkTalisoSyncEntryPoints')
  const hasSync = sync.enabled && entryPoints.enabled && entryPoints.params?.onboarding === true
  return useMemo(
    () =>
      tutorialFlows[useCase].map(
        ([section, ids]) => [section, ids.filter(id => id !== 'enableSync' || hasSync)] as const,
      ),
    [useCase, hasSync],
  )
}

/** Tells of each step that the device reaches, once. */
export function useDeviceSteps(
  step: OnboardingStep | undefined,
  onStep: (step: OnboardingStep) => void,
): void {
  const tell = useEffectEvent(onStep)
  useEffect(() => {
    if (step) tell(step)
  }, [step])
}
