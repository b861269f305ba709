import { createContext, useContext } from 'react'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import type { OnboardingUseCase } from '#design/wallet/device-pictures/onboarding-use-case.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'

/** What the screens of the tutorial share. */
export type TutorialState = {
  flow: OnboardingUseCase
  deviceModelId: DeviceModelId
  /** How the recovery phrase came to the device, for analytics. */
  seedConfiguration: string
  userUnderstandConsequences: boolean
  toggleUserUnderstandConsequences(): void
  userChosePinCodeHimself: boolean
  toggleUserChosePinCodeHimself(): void
  connectedDevice: Device | null
  setConnectedDevice(device: Device): void
  isGenuine: boolean
  onGenuineCheckPassed(): void
  /** Opens the drawer that goes with the screen. */
  handleHelp(): void
  goOn(): void
}

export const TutorialContext = createContext<TutorialState | null>(null)

export function useTutorial(): TutorialState {
  const state = useContext(TutorialContext)
  if (!state) throw new Error('The tutorial is missing around its screen')
  return state
}

/** Of every page event of the tutorial. */
export function usePageProperties() {
  const { flow, deviceModelId, seedConfiguration } = useTutorial()
  return { category: 'Set up device', flow, deviceModelId, seedConfiguration }
}
