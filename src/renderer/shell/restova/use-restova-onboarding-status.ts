import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { isLockedSelector } from '#renderer/shell/store/application.slice.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { hasCompletedOnboardingSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { hasRestoredDevice } from './restova-values.ts'

/**
 * Someone who restored a device through the backup service needs no other onboarding. Its pages ask only
 * those who have chosen that way.
 */
export function useRestovaOnboardingStatus(entry?: 'restova_seed'): void {
  const dispatch = useAppDispatch()
  const { pathname } = useLocation()
  const restovaId = useFeature('restovaServicesDesktop').params?.restovaId ?? ''
  const isElsewhere = entry !== 'restova_seed' && /onboarding|settings/.test(pathname)
  const isDone = useAppSelector(
    state =>
      !isElsewhere &&
      !hasCompletedOnboardingSelector(state) &&
      !isLockedSelector(state) &&
      hasRestoredDevice(state, restovaId, state.identities.userId.exportUserIdForRestova()),
  )
  useEffect(() => {
    if (isDone) dispatch(updateSettings({ hasCompletedOnboarding: true }))
  }, [dispatch, isDone])
}
