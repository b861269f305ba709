import { useLayoutEffect, useRef } from 'react'
import { useNavigate } from 'react-router'
import { consentAwaited } from '#renderer/engagement/at-start/start-question.slice.ts'
import { acceptTermsVersion } from '#renderer/engagement/at-start/terms-version.ts'
import { isOptInPromptDue } from '#renderer/engagement/consent/consent-question.ts'
import { useRedirectAfterOnboarding } from '#renderer/screens/post-onboarding/use-redirect-after-onboarding.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import {
  setLastOnboardedDevice,
  updateSettings,
} from '#renderer/shell/store/settings/settings.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { forgetOnboarding } from './onboarding-memory.ts'

export function useFinishOnboarding() {
  const dispatch = useAppDispatch()
  const navigate = useNavigate()
  const redirect = useRedirectAfterOnboarding()
  const newestRedirect = useRef(redirect)
  useLayoutEffect(() => {
    newestRedirect.current = redirect
  })
  const isConsentDue = useAppSelector(state => isOptInPromptDue(state, 'onboarding'))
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
      if (isConsentDue) dispatch(consentAwaited())
      acceptTermsVersion()
      forgetOnboarding()
    },
    leaveOnboarding(): void {
      // Where it leads follows from what may have been recorded just now.
      setTimeout(() => {
        if (!newestRedirect.current()) void navigate('/')
      })
    },
  }
}
