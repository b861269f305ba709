import { useState } from 'react'
import { Navigate, Route, Routes } from 'react-router'
import { OnboardingUseCase } from '#design/wallet/device-pictures/onboarding-use-case.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { PedagogyModal } from '../choice/pedagogy-modal.tsx'
import { SelectDeviceScreen } from '../choice/select-device-screen.tsx'
import { SelectUseCaseScreen } from '../choice/select-use-case-screen.tsx'
import { OnboardingWelcomeScreen } from '../choice/welcome-screen.tsx'
import { OnboardingTutorial } from '../tutorial/onboarding-tutorial.tsx'
import { useOnboardingContext } from './onboarding-context.ts'
import { OnboardingFrame } from './onboarding-frame.tsx'
import { keepOnboardingMemory, readOnboardingMemory } from './onboarding-memory.ts'

/** The pages that lead to a device that is set up. */
export default function OnboardingContainer() {
  return (
    <OnboardingFrame>
      <OnboardingRoutes />
    </OnboardingFrame>
  )
}

function OnboardingRoutes() {
  const dispatch = useAppDispatch()
  const { deviceModelId } = useOnboardingContext()
  const [useCase, setUseCaseState] = useState(() => readOnboardingMemory().useCase)
  const [isPedagogyOpen, setOpenedPedagogyModal] = useState(false)

  function setUseCase(useCase: OnboardingUseCase) {
    keepOnboardingMemory({ useCase, path: null })
    dispatch(updateSettings({ onboardingUseCase: useCase }))
    setUseCaseState(useCase)
  }

  return (
    <>
      <Routes>
        <Route index element={<OnboardingWelcomeScreen />} />
        <Route path="welcome" element={<OnboardingWelcomeScreen />} />
        <Route path="select-device" element={<SelectDeviceScreen />} />
        <Route
          path="select-use-case"
          element={
            <SelectUseCaseScreen
              setUseCase={setUseCase}
              setOpenedPedagogyModal={setOpenedPedagogyModal}
            />
          }
        />
        {Object.values(OnboardingUseCase).map(path => (
          <Route
            key={path}
            path={`${path}/*`}
            element={
              useCase && deviceModelId ? (
                <OnboardingTutorial
                  key={path}
                  useCase={path}
                  deviceModelId={deviceModelId}
                  onUseCaseChange={setUseCase}
                />
              ) : (
                <SelectDeviceScreen />
              )
            }
          />
        ))}
        <Route path="*" element={<Navigate to="/onboarding/select-device" replace />} />
      </Routes>
      <PedagogyModal
        isOpen={isPedagogyOpen}
        onDone={() => setOpenedPedagogyModal(false)}
        onClose={() => setOpenedPedagogyModal(false)}
      />
    </>
  )
}
