import type { ReactNode } from 'react'
import { PostOnboardingProvider } from '#core/post-onboarding/use-post-onboarding.tsx'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import {
  getPostOnboardingAction,
  listPostOnboardingActions,
  mockActions,
} from './actions/post-onboarding-actions.ts'
import { PostOnboardingMockScreen } from './actions/post-onboarding-mock-screen.tsx'
import { useActionStarts } from './actions/use-action-starts.ts'
import { useNavigateToPostOnboardingHub } from './use-navigate-to-post-onboarding-hub.ts'

const mocks = mockActions.map(action => ({
  ...action,
  startAction: () => setDrawer(PostOnboardingMockScreen, { id: action.id }),
}))

/** Gives all screens the next steps with a new device, and the way to them. */
export function PostOnboardingServices({ children }: { children: ReactNode }) {
  const starts = useActionStarts()
  const { getState } = useAppStore()
  return (
    <PostOnboardingProvider
      navigateToPostOnboardingHub={useNavigateToPostOnboardingHub()}
      getPostOnboardingAction={id =>
        mocks.find(mock => mock.id === id) ?? getPostOnboardingAction(id, starts, getState)
      }
      getPostOnboardingActionsForDevice={(modelId, isMock) =>
        isMock ? mocks : listPostOnboardingActions(modelId, starts, getState)
      }
    >
      {children}
    </PostOnboardingProvider>
  )
}
