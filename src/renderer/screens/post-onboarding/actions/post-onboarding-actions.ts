import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { isCustomLockScreenSupported } from '#core/device-models/lock-screen-specs.ts'
import type {
  PostOnboardingAction,
  PostOnboardingActionId,
} from '#core/post-onboarding/post-onboarding.ts'
import { hasStartedBackup } from '#renderer/shell/restova/restova-values.ts'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'

/** What each action opens. */
export type ActionStarts = Partial<Record<PostOnboardingActionId, () => void>>

/** In the order in which they are offered. Texts are keys of the translations. */
const listDefinitions = (getState: () => RendererState): PostOnboardingAction[] => [
  {
    id: 'assetsTransfer',
    ...getTextKeys('assetsTransfer'),
    buttonLabelForAnalyticsEvent: 'Secure your assets',
    getIsAlreadyCompletedByState: ({ accounts }) => accounts.some(({ balance }) => balance.gt(0)),
  },
  {
    id: 'syncAccounts',
    ...getTextKeys('syncAccounts'),
    featureFlagId: 'zvkTalisoSyncEntryPoints',
    featureFlagParamId: 'postOnboarding',
    buttonLabelForAnalyticsEvent: 'Sync accounts',
    getIsAlreadyCompletedByState: ({ isTalisoSyncActive }) => isTalisoSyncActive,
  },
  {
    id: 'customImage',
    ...getTextKeys('customImage'),
    buttonLabelForAnalyticsEvent: 'Set lock screen picture',
  },
  {
    id: 'discoverWallet',
    ...getTextKeys('discoverWallet'),
    featureFlagId: 'zvwProductTour',
    buttonLabelForAnalyticsEvent: 'Discover the wallet',
    getIsAlreadyCompletedByState: ({ productTourCompleted }) => productTourCompleted,
  },
  {
    id: 'restova',
    ...getTextKeys('restova'),
    featureFlagId: 'restovaServicesDesktop',
    buttonLabelForAnalyticsEvent: 'Subscribe to Restova',
    getIsAlreadyCompleted: async ({ restovaId }) => hasStartedBackup(getState(), restovaId),
  },
]

export function getTextKeys(id: PostOnboardingActionId) {
  const key = `postOnboarding.dialog.actions.${id}`
  return { title: `${key}.title`, description: `${key}.description` }
}

export function getPostOnboardingAction(
  id: PostOnboardingActionId,
  starts: ActionStarts,
  getState: () => RendererState,
): PostOnboardingAction | undefined {
  const action = listDefinitions(getState).find(action => action.id === id)
  const startAction = starts[id]
  return action && { ...action, ...(startAction && { startAction }) }
}

export function listPostOnboardingActions(
  modelId: DeviceModelId,
  starts: ActionStarts,
  getState: () => RendererState,
): PostOnboardingAction[] {
  return listDefinitions(getState)
    .filter(({ id }) => starts[id] !== undefined)
    .filter(({ id }) => id !== 'customImage' || isCustomLockScreenSupported(modelId))
    .flatMap(({ id }) => getPostOnboardingAction(id, starts, getState) ?? [])
}

/** For developers: these open a page that stands for what the real ones do. */
export const mockActions = (['assetsTransfer', 'customImage', 'restova'] as const).map(
  (id): Omit<PostOnboardingAction, 'startAction'> => ({ id: `${id}Mock`, ...getTextKeys(id) }),
)
