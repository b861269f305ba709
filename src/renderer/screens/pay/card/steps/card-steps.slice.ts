import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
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
}

const initialState: CardStepsState = {
  hasCompletedOnboarding: false,
  analyticsCardId: null,
  reportedAnalyticsMilestones: [],
}

export const payCardOnboardingWidget = createSlice({
  name: 'payCardOnboardingWidget',
  initialState,
  reducers: {
    markCardOnboardingCompleted: state => {
      state.hasCompletedOnboarding = true
    },
    /** Each card has milestones of its own. */
    markAnalyticsMilestonesReported: (
      state,
      { payload: { cardId, milestones } }: PayloadAction<{ cardId: string; milestones: string[] }>,
    ) => {
      const known = state.analyticsCardId === cardId ? state.reportedAnalyticsMilestones : []
      state.analyticsCardId = cardId
      state.reportedAnalyticsMilestones = [...new Set([...known, ...milestones])]
    },
    restorePayCardOnboardingWidget: (
      state,
      { payload }: PayloadAction<Partial<CardStepsState>>,
    ) => {
      const { hasCompletedOnboarding, analyticsCardId, reportedAnalyticsMilestones } = payload
      if (typeof hasCompletedOnboarding === 'boolean')
        state.hasCompletedOnboarding = hasCompletedOnboarding
      if (typeof analyticsCardId === 'string') state.analyticsCardId = analyticsCardId
      if (Array.isArray(reportedAnalyticsMilestones))
        state.reportedAnalyticsMilestones = reportedAnalyticsMilestones
    },
  },
})
export const { markCardOnboardingCompleted, markAnalyticsMilestonesReported } =
  payCardOnboardingWidget.actions

export const selectCardSteps = (state: RendererState): CardStepsState =>
  state.payCardOnboardingWidget

export const storedCardSteps: StoredPart<Partial<CardStepsState>> = {
  keyPath: 'payCardOnboardingWidget',
  select: selectCardSteps,
  restore: payCardOnboardingWidget.actions.restorePayCardOnboardingWidget,
}
