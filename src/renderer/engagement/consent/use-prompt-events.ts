import { track } from '#core/analytics/track.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import {
  analyticsConsentSelector,
  analyticsOptInPromptAnsweredSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { AnalyticsOptInEntryPoint, ConsentChoices } from './consent-question.ts'
import type { PolicyPage } from './policy-link.tsx'

const flows = { onboarding: 'consent onboarding', portfolio: 'consent existing users' }
const toggles = { analytics: 'Analytics', personalized: 'Personalised Recommendations' }

/** What the opt-in prompt reports. Without the user's consent none of it is sent. */
export function usePromptEvents(entryPoint: AnalyticsOptInEntryPoint) {
  const flow = flows[entryPoint]
  const variant = useFeature('zvkAnalyticsOptInPrompt').params?.variant ?? 'A'
  const isAnswered = useAppSelector(analyticsOptInPromptAnsweredSelector)
  const shouldWeTrack = useAppSelector(analyticsConsentSelector) || !isAnswered
  const policy: PolicyPage =
    entryPoint === 'onboarding' && variant === 'B' ? 'trackingPolicy' : 'privacyPolicy'
  return {
    shouldWeTrack,
    policy,
    clicked: (button: string, page: string, isAlwaysReported = false) =>
      void track(
        'button_clicked',
        { button, flow, page, variant, entryPoint },
        { mandatory: shouldWeTrack || isAlwaysReported },
      ),
    toggled: (choice: keyof ConsentChoices, value: boolean, page: string) =>
      void track(
        'toggle_clicked',
        { toggle: toggles[choice], value, flow, page },
        { mandatory: shouldWeTrack },
      ),
  }
}
