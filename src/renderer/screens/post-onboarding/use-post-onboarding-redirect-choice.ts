import { useFeature } from '#core/feature-flags/use-feature.tsx'
import {
  hasBeenUpsoldRestovaSelector,
  hasRedirectedToPostOnboardingSelector,
  lastConnectedModelIdSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** What the user has not been offered yet after setting up a device. At most one of the two. */
export function usePostOnboardingRedirectChoice() {
  const { enabled, params } = useFeature('restovaUpsellPostOnboarding')
  const modelId = useAppSelector(lastConnectedModelIdSelector)
  const wasOffered = useAppSelector(hasBeenUpsoldRestovaSelector)
  const wasRedirected = useAppSelector(hasRedirectedToPostOnboardingSelector)
  const isEligible = enabled && !!modelId && !!params?.deviceIds?.includes(modelId)
  const shouldRedirectToRestovaUpsell = isEligible && !wasOffered
  return {
    shouldRedirectToRestovaUpsell,
    shouldRedirectToPostOnboarding: !shouldRedirectToRestovaUpsell && !wasRedirected,
  }
}
