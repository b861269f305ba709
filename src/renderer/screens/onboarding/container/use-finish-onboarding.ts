import { useNavigate } from 'react-router'
import { acceptTermsVersion } from '#renderer/engagement/at-start/terms-version.ts'
import { useRedirectAfterOnboarding } from '#renderer/screens/post-onboarding/use-redirect-after-onboarding.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import {
  setLastOnboardedDevice,
  updateSettings,
} from '#renderer/shell/store/settings/settings.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { forgetOnboarding } from './onboarding-memory.ts'

export function useFinishOnboarding() {
  const dispatch = useAppDispatch()
  const navigate = useNavigate()
  const redirect = useRedirectAfterOnboarding()
  return {
    /** The device is ready: from now on the wallet opens for it. */
    recordOnboarding(device: Device | null): void {
      dispatch(
        updateSettings({
          hasCompletedOnboarding: true,
          // Every new device gets its own next steps.
          hasBeenUpsoldRestova: false,
          hasRedirectedToPostOnboarding: false,
        }),
      )
      dispatch(setLastOnboardedDevice(device))
      acceptTermsVersion()
      forgetOnboarding()
    },
    leaveOnboarding(): void {
      if (!redirect()) void navigate('/')
    },
  }
}
