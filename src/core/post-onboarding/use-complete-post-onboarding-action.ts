import { useDispatch } from 'react-redux'
import { track } from '../analytics/track.ts'
import { type PostOnboardingActionId, setPostOnboardingActionCompleted } from './post-onboarding.ts'
import { usePostOnboardingStatus } from './use-post-onboarding.tsx'

export function useCompletePostOnboardingAction(): (actionId: PostOnboardingActionId) => void {
  const dispatch = useDispatch()
  const { deviceModelId } = usePostOnboardingStatus()
  return actionId => {
    dispatch(setPostOnboardingActionCompleted({ actionId }))
    const event = 'User has completed a post-onboarding action'
    void track(event, { action: actionId, deviceModelId })
  }
}
