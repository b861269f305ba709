import { createAction, createSlice } from '@reduxjs/toolkit'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import type { FeatureId } from '#core/feature-flags/feature-flag.ts'
import type { ResolvedFeatureFlags } from '#core/feature-flags/feature-flags.ts'
import type { Account } from '#core/model/account.ts'

const actionIds = [
  'deviceOnboarded',
  'assetsTransfer',
  'buyCrypto',
  'syncAccounts',
  'customImage',
  'discoverWallet',
  'restova',
  'assetsTransferMock',
  'buyCryptoMock',
  'customImageMock',
  'restovaMock',
] as const
export type PostOnboardingActionId = (typeof actionIds)[number]

/** Named members, for callers that mean one action. */
export const PostOnboardingActionId = Object.fromEntries(actionIds.map(id => [id, id])) as {
  readonly [Id in PostOnboardingActionId]: Id
}

export type CompletionContext = {
  restovaId: string
  isTalisoSyncActive: boolean
  accounts: Account[]
  productTourCompleted: boolean
}

/** One thing that the owner of a new device may want to do next. */
export type PostOnboardingAction = {
  id: PostOnboardingActionId
  title: string
  description: string
  /** The action is offered only while this flag is on, and this param of it as well. */
  featureFlagId?: FeatureId
  featureFlagParamId?: string
  startAction?(): void
  shouldCompleteOnStart?: boolean
  buttonLabelForAnalyticsEvent?: string
  /** For what the user may have done on another way. */
  getIsAlreadyCompleted?(context: Pick<CompletionContext, 'restovaId'>): Promise<boolean>
  getIsAlreadyCompletedByState?(context: Omit<CompletionContext, 'restovaId'>): boolean
}

export function isPostOnboardingActionOffered(
  { featureFlagId, featureFlagParamId }: PostOnboardingAction,
  flags: ResolvedFeatureFlags,
): boolean {
  if (!featureFlagId) return true
  const { enabled, params } = flags[featureFlagId]
  const values: Record<string, unknown> = params ?? {}
  return enabled && (!featureFlagParamId || Boolean(values[featureFlagParamId]))
}

export async function isPostOnboardingActionCompleted(
  action: PostOnboardingAction,
  isMarkedCompleted: boolean,
  { restovaId, ...state }: CompletionContext,
): Promise<boolean> {
  if (isMarkedCompleted) return true
  // A check that fails leaves the action open: the user can still start it.
  const wasDoneElsewhere = await action.getIsAlreadyCompleted?.({ restovaId }).catch(() => false)
  return wasDoneElsewhere || (action.getIsAlreadyCompletedByState?.(state) ?? false)
}

export type PostOnboardingState = {
  deviceModelId: DeviceModelId | null
  postOnboardingInProgress: boolean
  /** In the order in which they are offered. */
  actionsToComplete: PostOnboardingActionId[]
  actionsCompleted: Partial<Record<PostOnboardingActionId, boolean>>
  onboardingDate: Date | null
}
export type PostOnboardingRootState = { postOnboarding: PostOnboardingState }

type ForAction = { actionId: PostOnboardingActionId }

export const initPostOnboarding = createAction<{
  deviceModelId: DeviceModelId
  actionsIds: PostOnboardingActionId[]
}>('POST_ONBOARDING_INIT')
export const setPostOnboardingActionCompleted = createAction<ForAction>(
  'POST_ONBOARDING_SET_ACTION_COMPLETED',
)
export const removePostOnboardingActionCompleted = createAction<ForAction>(
  'POST_ONBOARDING_REMOVE_ACTION_COMPLETED',
)
export const finishPostOnboarding = createAction('POST_ONBOARDING_SET_FINISHED')
export const setOnboardingDate = createAction<{ onboardingDate: Date | null }>(
  'POST_ONBOARDING_SET_ONBOARDING_DATE',
)
/** What was stored comes back with its date as text. */
export const importPostOnboardingState = createAction<
  Partial<Omit<PostOnboardingState, 'onboardingDate'> & { onboardingDate: Date | string | null }>
>('POST_ONBOARDING_IMPORT_STATE')

const initialState: PostOnboardingState = {
  deviceModelId: null,
  postOnboardingInProgress: false,
  actionsToComplete: [],
  actionsCompleted: {},
  onboardingDate: null,
}

export const postOnboarding = createSlice({
  name: 'postOnboarding',
  initialState,
  reducers: {},
  extraReducers: builder => {
    builder
      .addCase(initPostOnboarding, (state, { payload }) => {
        state.deviceModelId = payload.deviceModelId
        state.postOnboardingInProgress = true
        state.actionsToComplete = payload.actionsIds
        state.actionsCompleted = Object.fromEntries(payload.actionsIds.map(id => [id, false]))
      })
      .addCase(setPostOnboardingActionCompleted, (state, { payload }) => {
        state.actionsCompleted[payload.actionId] = true
      })
      .addCase(removePostOnboardingActionCompleted, (state, { payload }) => {
        state.actionsCompleted[payload.actionId] = false
      })
      .addCase(finishPostOnboarding, state => {
        state.postOnboardingInProgress = false
      })
      .addCase(setOnboardingDate, (state, { payload }) => {
        state.onboardingDate = payload.onboardingDate
      })
      .addCase(importPostOnboardingState, (state, { payload }) => {
        const { onboardingDate, ...stored } = payload
        return {
          ...state,
          ...stored,
          onboardingDate: onboardingDate ? new Date(onboardingDate) : null,
        }
      })
  },
})

export function postOnboardingSelector(state: PostOnboardingRootState): PostOnboardingState {
  return state.postOnboarding
}

export function onboardingDateSelector(state: PostOnboardingRootState): Date | null {
  return state.postOnboarding.onboardingDate
}
