import { track } from '#core/analytics/track.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import {
  analyticsConsentSelector,
  analyticsOptInPromptAnsweredSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import {
  type AnalyticsConsentCategory,
  type AnalyticsOptInEntryPoint,
  allOn,
  type ConsentChoices,
  recordConsent,
} from './consent-question.ts'
import type { PolicyPage } from './policy-link.tsx'

const flows = { onboarding: 'consent onboarding', portfolio: 'consent existing users' }
const toggles = { AnalyticsData: 'Analytics', PersonalizationData: 'Personalised Recommendations' }

type Options = { entryPoint: AnalyticsOptInEntryPoint; onDone(): void }

/** Takes the answer to the opt-in prompt, and reports what led there. Without consent nothing is sent. */
export function useAnalyticsOptInPrompt({ entryPoint, onDone }: Options) {
  const dispatch = useAppDispatch()
  const flow = flows[entryPoint]
  const variant = useFeature('zvkAnalyticsOptInPrompt').params?.variant ?? 'A'
  const isAnswered = useAppSelector(analyticsOptInPromptAnsweredSelector)
  const shouldWeTrack = useAppSelector(analyticsConsentSelector) || !isAnswered

  const clicked = (button: string, page: string, mandatory = shouldWeTrack) =>
    void track('button_clicked', { button, flow, page }, { mandatory })

  return {
    shouldWeTrack,
    policy: getOptInPolicyUrlKey(entryPoint, variant),
    clicked,
    toggled: (toggle: AnalyticsConsentCategory, value: boolean, page: string) =>
      void track(
        'toggle_clicked',
        { toggle: toggles[toggle], value, flow, page },
        { mandatory: shouldWeTrack },
      ),
    policyOpened: (page: string) =>
      void track(
        'button_clicked',
        { button: 'Learn more link', flow, page, variant, entryPoint },
        { mandatory: shouldWeTrack },
      ),
    onSubmit(choices: ConsentChoices, button: string, page: string) {
      void dispatch(recordConsent(choices))
      clicked(button, page, shouldWeTrack || choices === allOn)
      onDone()
    },
  }
}

export const getOptInPolicyUrlKey = (
  entryPoint: AnalyticsOptInEntryPoint,
  variant: string,
): PolicyPage =>
  entryPoint === 'onboarding' && variant === 'B' ? 'trackingPolicy' : 'privacyPolicy'
