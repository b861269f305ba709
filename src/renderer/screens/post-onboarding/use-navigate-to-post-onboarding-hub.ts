import { useNavigate } from 'react-router'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { postOnboardingSelector } from '#core/post-onboarding/post-onboarding.ts'
import {
  isFeatureSupportedOnDevice,
  useRestovaUpsellUri,
} from '#core/post-onboarding/use-restova-links.ts'
import { useFinishPostOnboardingDrawer } from '#renderer/shell/content-cards/finish-post-onboarding.ts'
import { DEFAULT_RESTOVA_APP_ID } from '#renderer/shell/restova/restova-values.ts'
import {
  hasBeenUpsoldRestovaSelector,
  hasRedirectedToPostOnboardingSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'

/** The way to the list of next steps, or to the backup service while that has not been offered. */
export function useNavigateToPostOnboardingHub(): (replace?: boolean) => void {
  const navigate = useNavigate()
  const isOnPortfolio = useFeature('onboardingWidget').enabled
  const restova = useFeature('restovaServicesDesktop')
  const upsellUri = useRestovaUpsellUri(restova)
  const wasUpsold = useAppSelector(hasBeenUpsoldRestovaSelector)
  const wasRedirected = useAppSelector(hasRedirectedToPostOnboardingSelector)
  const { getState } = useAppStore()
  const { handleOpen } = useFinishPostOnboardingDrawer()

  return replace => {
    if (!isOnPortfolio) {
      void navigate('/post-onboarding', { replace: replace === true })
      return
    }
    // Whoever calls this may just have begun with another device.
    const { deviceModelId } = postOnboardingSelector(getState())
    const isUpsellDue =
      isFeatureSupportedOnDevice(restova, deviceModelId) && !!upsellUri && !wasUpsold
    if (isUpsellDue) {
      const appId = restova.params?.restovaId ?? DEFAULT_RESTOVA_APP_ID
      const query = 'redirectTo=upsell&source=zvk-post-onboarding-banner'
      void navigate(`/restova/${appId}?${query}`, { replace: replace !== false })
    } else {
      void navigate('/', { replace: true })
    }
    if (!wasRedirected) handleOpen()
  }
}
