import { useEffect, useMemo, useState } from 'react'
import { useResolvedFeatureFlags } from '#core/feature-flags/use-feature.tsx'
import {
  isPostOnboardingActionCompleted,
  isPostOnboardingActionOffered,
  type PostOnboardingAction,
  type PostOnboardingActionId,
} from '#core/post-onboarding/post-onboarding.ts'
import {
  usePostOnboardingDependencies,
  usePostOnboardingStatus,
} from '#core/post-onboarding/use-post-onboarding.tsx'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import {
  Compass,
  Plus,
  Refresh,
  ShieldCheck,
  TalisoDevices,
} from '#design/norva/icons/icon-set.tsx'
import { getTextKeys } from './actions/post-onboarding-actions.ts'
import { usePostOnboardingCompletionContext } from './use-post-onboarding-completion-context.ts'

export type PostOnboardingDialogStep = {
  id: PostOnboardingActionId
  /** A key of the translations, as is the description. */
  title: string
  description: string
  completed: boolean
  norvaSymbol: Icon
  buttonLabelForAnalyticsEvent?: string | undefined
  shouldCompleteOnStart: boolean
  startAction(): void
}

/** Their texts belong to the dialog; those of other actions to the action. */
const looks: Partial<Record<PostOnboardingActionId, Icon>> = {
  assetsTransfer: Plus,
  syncAccounts: Refresh,
  discoverWallet: Compass,
  restova: ShieldCheck,
}
const hidden: PostOnboardingActionId[] = ['buyCrypto', 'deviceOnboarded']

const deviceOnboarded: PostOnboardingDialogStep = {
  id: 'deviceOnboarded',
  title: getTextKeys('deviceOnboarded').title,
  description: '',
  completed: true,
  norvaSymbol: TalisoDevices,
  shouldCompleteOnStart: false,
  startAction: () => {},
}

/** The next steps with a new device, as the dialog and the page list them. */
export function usePostOnboardingDialogSteps() {
  const status = usePostOnboardingStatus()
  const { deviceModelId, postOnboardingInProgress, actionsToComplete, actionsCompleted } = status
  const flags = useResolvedFeatureFlags()
  const { getPostOnboardingAction } = usePostOnboardingDependencies()
  const context = usePostOnboardingCompletionContext()
  const actions = actionsToComplete
    .filter(id => !hidden.includes(id))
    .flatMap(id => getPostOnboardingAction?.(id) ?? [])
    .filter(action => isPostOnboardingActionOffered(action, flags))
  const doneElsewhere = useDoneElsewhere(actions)

  const steps = actions.map((action): PostOnboardingDialogStep => {
    const { id, shouldCompleteOnStart = false, startAction = () => {} } = action
    const texts = looks[id] ? getTextKeys(id) : action
    return {
      id,
      title: texts.title,
      description: texts.description,
      completed:
        actionsCompleted[id] === true ||
        doneElsewhere[id] === true ||
        action.getIsAlreadyCompletedByState?.(context) === true,
      norvaSymbol: looks[id] ?? TalisoDevices,
      buttonLabelForAnalyticsEvent: action.buttonLabelForAnalyticsEvent,
      shouldCompleteOnStart,
      startAction,
    }
  })
  const completed = steps.filter(step => step.completed)
  return {
    deviceModelId,
    postOnboardingInProgress,
    steps: [deviceOnboarded, ...steps],
    completedStepsAmount: completed.length + 1,
    totalStepsAmount: steps.length + 1,
    allStepsCompleted: completed.length === steps.length,
  }
}

type Answers = Partial<Record<PostOnboardingActionId, boolean>>

/** Asks those who know, such as the backup service. What they said lasts until they are asked anew. */
function useDoneElsewhere(actions: PostOnboardingAction[]): Answers {
  const [answers, setAnswers] = useState<Answers>({})
  const context = usePostOnboardingCompletionContext()
  const ids = actions.map(({ id }) => id).join()
  // The actions are new objects each time.
  // biome-ignore lint/correctness/useExhaustiveDependencies: their ids tell whether they are others
  const asked = useMemo(() => actions, [ids])

  useEffect(() => {
    let isCurrent = true
    const answer = async (action: PostOnboardingAction) =>
      [
        action.id,
        await isPostOnboardingActionCompleted(action, false, context).catch(() => false),
      ] as const
    void Promise.all(asked.map(answer)).then(entries => {
      if (isCurrent) setAnswers(Object.fromEntries(entries))
    })
    return () => {
      isCurrent = false
    }
  }, [asked, context])
  return answers
}
