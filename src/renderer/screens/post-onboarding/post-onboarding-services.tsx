import type { ReactNode } from 'react'
import { PostOnboardingProvider } from '#core/post-onboarding/use-post-onboarding.tsx'
import {
  getPostOnboardingAction,
  listPostOnboardingActions,
} from './actions/post-onboarding-actions.ts'
import { useActionStarts } from './actions/use-action-starts.ts'
import { useNavigateToPostOnboardingHub } from './use-navigate-to-post-onboarding-hub.ts'

/** Gives all screens the next steps with a new device, and the way to them. */
export function PostOnboardingServices({ children }: { children: ReactNode }) {
  const starts = useActionStarts()
  return (
    <PostOnboardingProvider
      navigateToPostOnboardingHub={useNavigateToPostOnboardingHub()}
      getPostOnboardingAction={id => getPostOnboardingAction(id, starts)}
      getPostOnboardingActionsForDevice={modelId => listPostOnboardingActions(modelId, starts)}
    >
      {children}
    </PostOnboardingProvider>
  )
}
