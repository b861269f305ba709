import type { PostOnboardingActionId } from '#core/post-onboarding/post-onboarding.ts'
import { useCompletePostOnboardingAction } from '#core/post-onboarding/use-complete-post-onboarding-action.ts'
import { usePostOnboardingDependencies } from '#core/post-onboarding/use-post-onboarding.tsx'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'

/** For developers, in place of what an action opens. */
export function PostOnboardingMockScreen({ id }: { id: PostOnboardingActionId }) {
  const complete = useCompletePostOnboardingAction()
  const { navigateToPostOnboardingHub } = usePostOnboardingDependencies()
  function finish() {
    complete(id)
    setDrawer()
    navigateToPostOnboardingHub?.()
  }
  return (
    <div className="flex grow flex-col items-center justify-center gap-24 p-40 text-center">
      <p className="body-1 text-base">
        This is a mock screen for the post onboarding action: <b>{id}</b>
      </p>
      <ActionButton onClick={finish}>Complete action & go back to onboarding hub</ActionButton>
    </div>
  )
}
