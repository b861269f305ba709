import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { AnalyticsOptInPrompt } from './analytics-opt-in-prompt.tsx'
import { AnalyticsOptInScreen } from './analytics-opt-in-screen.tsx'
import { isFullScreenPrompt } from './consent-question.ts'

/** The question to someone who has just set up a device. */
export function OnboardingOptIn({ onDone }: { onDone(): void }) {
  const isFullScreen = useAppSelector(state => isFullScreenPrompt(state, 'onboarding'))
  if (isFullScreen) return <AnalyticsOptInScreen onDone={onDone} />
  return <AnalyticsOptInPrompt entryPoint="onboarding" onDone={onDone} />
}
