import { useCallback, useEffect } from 'react'
import { useLocation } from 'react-router'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { isLockedSelector } from '#renderer/shell/store/application.slice.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { hasCompletedOnboardingSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'
import { hasRestoredDevice } from './restova-values.ts'

/** Someone who restored a device through the backup service needs no other onboarding. */
export function useRestovaOnboardingStatus(entry?: string) {
  const { getState } = useAppStore()
  const dispatch = useAppDispatch()
  const { pathname } = useLocation()
  const { params } = useFeature('restovaServicesDesktop')
  const isCompleted = useAppSelector(hasCompletedOnboardingSelector)
  const restovaId = params?.restovaId ?? ''

  const confirmRestovaOnboardingStatus = useCallback(() => {
    const state = getState()
    const hasRestored = hasRestoredDevice(
      restovaId,
      state.identities.userId.exportUserIdForRestova(),
    )
    if (hasRestored && !isLockedSelector(state)) {
      dispatch(updateSettings({ hasCompletedOnboarding: true }))
    }
  }, [dispatch, getState, restovaId])

  const isElsewhere = /onboarding|settings/.test(pathname) && entry !== 'restova_seed'
  // Nothing tells when the service's app has written its answer: each drawing looks again.
  useEffect(() => {
    if (!isCompleted && !isElsewhere) confirmRestovaOnboardingStatus()
  })

  return { confirmRestovaOnboardingStatus }
}
