import { createContext, useContext } from 'react'
import type { DeviceModelId } from '#core/device-models/device-model.ts'

/** Sent with the events of the device selection and of the synchronised set-up. */
export const ONBOARDING_ANALYTICS_FLOW = 'Onboarding'

export type OnboardingState = {
  /** Null until the user has chosen. */
  deviceModelId: DeviceModelId | null
  setDeviceModelId(modelId: DeviceModelId): void
}

export const OnboardingContext = createContext<OnboardingState>({
  deviceModelId: null,
  setDeviceModelId: () => {},
})

export const useOnboardingContext = (): OnboardingState => useContext(OnboardingContext)
