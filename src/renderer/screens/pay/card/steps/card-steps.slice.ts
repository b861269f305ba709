import { createSelector, createSlice, type PayloadAction } from '@reduxjs/toolkit'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import type { StoredPart } from '#renderer/shell/store/stored-part.ts'

declare module '#renderer/shell/store/renderer-state.ts' {
  interface RendererState {
    payCardOnboardingWidget: CardStepsState
  }
}

type CardStepsState = {
  /** The user has closed the guide for good. */
  hasCompletedOnboarding: boolean
  /** The card whose milestones were reported. */
  analyticsCardId: string | null
  reportedAnalyticsMilestones: string[]
  /** Its payments were read once. */
  hasReadCardAccount: boolean
}

/** Reported again after each start. */
export const IN_PROGRESS = 'card-onboarding-in-progress'

const initialState: CardStepsState = {
  hasCompletedOnboarding: false,
  analyticsCardId: null,
  reportedAnalyticsMilestones: [],
  hasReadCardAccount: false,
}

export const payCardOnboardingWidget = createSlice({
  name: 'payCardOnboardingWidget',
  initialState,
  reducers: {
    markCardOnboardingCompleted: state => {
      state.hasCompletedOnboarding = true
    },
    resetCardOnboardingCompleted: state => {
      state.hasCompletedOnboarding = false
    },
    /** Each card has milestones of its own. */
    setAnalyticsCardId: (state, { payload: id }: PayloadAction<string>) => {
      if (id === state.analyticsCardId) return
      if (state.analyticsCardId !== null) state.hasReadCardAccount = false
      state.analyticsCardId = id
      state.reportedAnalyticsMilestones = []
    },
    markCardAccountRead: state => {
      state.hasReadCardAccount = true
    },
    markAnalyticsMilestonesReported: (state, { payload }: PayloadAction<string[]>) => {
      const all = [...state.reportedAnalyticsMilestones, ...payload]
      state.reportedAnalyticsMilestones = [...new Set(all)]
    },
    restorePayCardOnboardingWidget: (
      state,
      { payload: stored }: PayloadAction<Partial<CardStepsState>>,
    ) => {
      const { hasCompletedOnboarding, analyticsCardId, hasReadCardAccount } = stored
      if (typeof hasCompletedOnboarding === 'boolean')
        state.hasCompletedOnboarding = hasCompletedOnboarding
      if (typeof analyticsCardId === 'string') state.analyticsCardId = analyticsCardId
      if (typeof hasReadCardAccount === 'boolean') state.hasReadCardAccount = hasReadCardAccount
      if (Array.isArray(stored.reportedAnalyticsMilestones))
        state.reportedAnalyticsMilestones = stored.reportedAnalyticsMilestones
    },
  },
})
export const {
  markCardOnboardingCompleted,
  resetCardOnboardingCompleted,
  setAnalyticsCardId,
  markCardAccountRead,
  markAnalyticsMilestonesReported,
} = payCardOnboardingWidget.actions

export const selectCardSteps = (state: RendererState): CardStepsState =>
  state.payCardOnboardingWidget

export const storedCardSteps: StoredPart<Partial<CardStepsState>> = {
  keyPath: 'payCardOnboardingWidget',
  select: createSelector([selectCardSteps], steps => ({
    ...steps,
    reportedAnalyticsMilestones: steps.reportedAnalyticsMilestones.filter(
      milestone => milestone !== IN_PROGRESS,
    ),
  })),
  restore: payCardOnboardingWidget.actions.restorePayCardOnboardingWidget,
}
