import { useLocation, useNavigate } from 'react-router'
import { getNetworkStatus } from '#core/browser/connectivity.ts'
import { isSyncOnboardingSupported } from '#core/device-models/device-model.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { useStartPostOnboarding } from '#core/post-onboarding/use-post-onboarding.tsx'
import {
  isFeatureSupportedOnDevice,
  useRestovaDeeplink,
  useRestovaUpsellUri,
} from '#core/post-onboarding/use-restova-links.ts'
import { hasStartedBackup } from '#renderer/shell/restova/restova-values.ts'
import { recordRestovaUpsellShown } from '#renderer/shell/store/settings/settings.slice.ts'
import {
  lastConnectedModelIdSelector,
  onboardingUseCaseSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'
import { usePostOnboardingRedirectChoice } from './use-post-onboarding-redirect-choice.ts'

/** Gives a function that leads on from a finished onboarding, or answers false when nothing waits. */
export function useRedirectAfterOnboarding(): (onDone?: () => void) => boolean {
  const navigate = useNavigate()
  const { pathname } = useLocation()
  const { dispatch, getState } = useAppStore()
  const modelId = useAppSelector(lastConnectedModelIdSelector)
  const choice = usePostOnboardingRedirectChoice()
  const upsellPath = useRestovaUpsellPath()
  const startPostOnboarding = useStartPostOnboarding()
  const restova = useFeature('restovaServicesDesktop')
  const canOfferBackup = !!useRestovaUpsellUri(restova)

  function goToPortfolio() {
    if (pathname !== '/') navigate('/')
  }

  async function goToUpsell() {
    const { isConnected } = await getNetworkStatus()
    if (!isConnected || !upsellPath) return goToPortfolio()
    navigate(upsellPath)
    dispatch(recordRestovaUpsellShown(true))
  }

  return (onDone = () => {}) => {
    if (choice.shouldRedirectToRestovaUpsell) {
      void goToUpsell()
    } else if (choice.shouldRedirectToPostOnboarding && modelId) {
      const canShowRestova =
        isFeatureSupportedOnDevice(restova, modelId) &&
        canOfferBackup &&
        hasStartedBackup(getState(), restova.params?.restovaId)
      // After the current event, which may still change what the onboarding ended with.
      setTimeout(() =>
        startPostOnboarding({
          deviceModelId: modelId,
          fallbackIfNoAction: goToPortfolio,
          canShowRestova,
        }),
      )
    } else {
      return false
    }
    onDone()
    return true
  }
}

/** The page of the backup service that fits the device and how it was set up. */
function useRestovaUpsellPath(): string | undefined {
  const flag = useFeature('restovaServicesDesktop')
  const modelId = useAppSelector(lastConnectedModelIdSelector)
  const useCase = useAppSelector(onboardingUseCaseSelector)
  const touchscreenPath = useRestovaDeeplink(flag, {
    redirectTo: 'upsell',
    source: 'zvk-onboarding-24',
    campaign: 'touchscreen-onboarding',
  })
  const paths = {
    'setup-device': useRestovaUpsellUri(flag, 'upsell'),
    'recovery-phrase': useRestovaUpsellUri(flag, 'restore'),
    'connect-device': useRestovaUpsellUri(flag, 'alreadySeeded'),
    restova: undefined,
  }
  if (modelId && isSyncOnboardingSupported(modelId) && touchscreenPath) return touchscreenPath
  return useCase && isFeatureSupportedOnDevice(flag, modelId) ? paths[useCase] : undefined
}
