import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import type { RendererState } from './renderer-state.ts'

declare module './renderer-state.ts' {
  interface RendererState {
    onboarding: OnboardingState
  }
}

export type OnboardingState = {
  /** Null while no device is being set up. */
  onboardingSyncFlow: string | null
  /** The onboarding shows the user how to receive a first payment. */
  isOnboardingReceiveFlow: boolean
  isOnboardingReceiveSuccess: boolean
  isSkipDrawerOpen: boolean
  shouldResumeAddAccountAfterOnboarding: boolean
}

const initialState: OnboardingState = {
  onboardingSyncFlow: null,
  isOnboardingReceiveFlow: false,
  isOnboardingReceiveSuccess: false,
  isSkipDrawerOpen: false,
  shouldResumeAddAccountAfterOnboarding: false,
}

export const onboarding = createSlice({
  name: 'onboarding',
  initialState,
  reducers: {
    setIsOnboardingReceiveFlow: (
      state,
      { payload }: PayloadAction<{ isFlow: boolean; isSuccess: boolean }>,
    ) => {
      state.isOnboardingReceiveFlow = payload.isFlow
      state.isOnboardingReceiveSuccess = payload.isSuccess
    },
    setOnboardingSyncFlow: set('onboardingSyncFlow'),
    setSkipDrawerVisibility: set('isSkipDrawerOpen'),
    setShouldResumeAddAccountAfterOnboarding: set('shouldResumeAddAccountAfterOnboarding'),
  },
})
export const {
  setIsOnboardingReceiveFlow,
  setOnboardingSyncFlow,
  setSkipDrawerVisibility,
  setShouldResumeAddAccountAfterOnboarding,
} = onboarding.actions

function set<Field extends keyof OnboardingState>(field: Field) {
  return (state: OnboardingState, { payload }: PayloadAction<OnboardingState[Field]>) => {
    state[field] = payload
  }
}

const read =
  <Field extends keyof OnboardingState>(field: Field) =>
  ({ onboarding }: RendererState): OnboardingState[Field] =>
    onboarding[field]

export const onboardingSyncFlowSelector = read('onboardingSyncFlow')
export const isOnboardingReceiveFlowSelector = read('isOnboardingReceiveFlow')
export const isOnboardingReceiveSuccessSelector = read('isOnboardingReceiveSuccess')
export const isSkipDrawerOpenSelector = read('isSkipDrawerOpen')
export const shouldResumeAddAccountAfterOnboardingSelector = read(
  'shouldResumeAddAccountAfterOnboarding',
)

export function isOnboardingSyncFlowActiveSelector(state: RendererState): boolean {
  return onboardingSyncFlowSelector(state) !== null
}
