import { useState } from 'react'
import { Track } from '#core/analytics/track-components.tsx'
import {
  deepLinkUrlSelector,
  hasCompletedOnboardingSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

export function AppStartsTracker() {
  const isOnboarded = useAppSelector(hasCompletedOnboardingSelector)
  const [isDeeplinkSession] = useState(Boolean(useAppSelector(deepLinkUrlSelector)))
  return isOnboarded && <Track event="App Starts" onMount isDeeplinkSession={isDeeplinkSession} />
}
