import { createContext, type ReactNode, useCallback, useContext, useEffect } from 'react'
import { useDispatch, useSelector } from 'react-redux'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { useResolvedFeatureFlags } from '#core/feature-flags/use-feature.tsx'
import {
  finishPostOnboarding,
  initPostOnboarding,
  isPostOnboardingActionOffered,
  type PostOnboardingAction,
  PostOnboardingActionId,
  type PostOnboardingState,
  postOnboardingSelector,
} from './post-onboarding.ts'

/** What the app brings: its actions and the way to the page that lists them. */
export type PostOnboardingDependencies = {
  navigateToPostOnboardingHub?(resetNavigationStack?: boolean): void
  getPostOnboardingAction?(id: PostOnboardingActionId): PostOnboardingAction | undefined
  getPostOnboardingActionsForDevice?(
    deviceModelId: DeviceModelId,
    mock?: boolean,
  ): PostOnboardingAction[]
}

const PostOnboardingContext = createContext<PostOnboardingDependencies>({})

type ProviderProps = PostOnboardingDependencies & { children: ReactNode }

export function PostOnboardingProvider({ children, ...dependencies }: ProviderProps): ReactNode {
  const { getPostOnboardingAction } = dependencies
  useEffect(() => {
    if (!getPostOnboardingAction) {
      console.warn('The post-onboarding cannot function without getPostOnboardingAction')
    }
  }, [getPostOnboardingAction])
  return <PostOnboardingContext value={dependencies}>{children}</PostOnboardingContext>
}

export function usePostOnboardingDependencies(): PostOnboardingDependencies {
  return useContext(PostOnboardingContext)
}

export function usePostOnboardingStatus(): PostOnboardingState {
  return useSelector(postOnboardingSelector)
}

type StartOptions = {
  deviceModelId: DeviceModelId
  mock?: boolean
  fallbackIfNoAction?(): void
  resetNavigationStack?: boolean
  canShowRestova?: boolean
}

/** Leads to the page of next steps, or to the fallback when this device has none. */
export function useStartPostOnboarding(): (options: StartOptions) => void {
  const dispatch = useDispatch()
  const flags = useResolvedFeatureFlags()
  const { getPostOnboardingActionsForDevice, navigateToPostOnboardingHub } =
    usePostOnboardingDependencies()

  return useCallback(
    ({ deviceModelId, mock = false, fallbackIfNoAction, resetNavigationStack, canShowRestova }) => {
      const actions = getPostOnboardingActionsForDevice?.(deviceModelId, mock) ?? []
      const actionsIds = actions
        .filter(action => isPostOnboardingActionOffered(action, flags))
        .map(action => action.id)
        .filter(id => canShowRestova || id !== PostOnboardingActionId.restova)
      dispatch(initPostOnboarding({ deviceModelId, actionsIds }))
      if (actionsIds.length) {
        navigateToPostOnboardingHub?.(resetNavigationStack)
      } else {
        dispatch(finishPostOnboarding())
        fallbackIfNoAction?.()
      }
    },
    [dispatch, flags, getPostOnboardingActionsForDevice, navigateToPostOnboardingHub],
  )
}
